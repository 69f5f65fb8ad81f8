/*
 * Declares the notice and the form it leads to, which both keep the reason and the product id from
 * Open until a button needs them.
 */
#pragma once

#include <string>

#include "game/ui/ui_popup_base.h"

// Offers help after a purchase that has failed.
class ContactNoticeController : public UIPopupBase {
public:
    static void CreateAndPopup(std::string reason, std::string productId);
    void Open(std::string reason, std::string productId);

private:
    void onFeedback();

    Action feedback{this, "onFeedback", [this] { onFeedback(); }};
    // Handed on to the form, not used by the notice itself.
    std::string _reason, _productId;
};

// The form in which the player tells what happened.
class FeedbackController : public UIPopupBase {
public:
    static void CreateAndPopup(std::string reason, std::string productId);
    void Open(std::string reason, std::string productId);

private:
    void onSubmit();

    Field<TextInput> contentInput{this, "contentInput"};
    Field<TextInput> emailInput{this, "emailInput"};
    // Visible after an attempt to submit without content.
    Field<Object> warningNode{this, "warningNode"};
    Action submit{this, "onSubmit", [this] { onSubmit(); }};
    // Sent along with the player's text.
    std::string _reason, _productId;
};
