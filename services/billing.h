#pragma once

#include <string>
#include <vector>

#include "engine/base/entity.h"

// The phone's store, which takes the player's money. Here none is charged: its dialog asks what should happen,
// unless the option "billing.answer" says so: ask, pay, cancel, decline, forged, unavailable or offline.
namespace Billing {

struct Product {
    std::string id;
    bool availableToPurchase = false;
    std::string localizedTitle, localizedPriceString;
    int localizedCents = 0;
};

struct Purchase {
    std::string productId, transactionId;
    std::string receipt;  // JSON, whose "Payload" is a JSON text with the data and its signature
};

struct Failure {
    std::string productId, transactionId;
    std::string reason;  // "UserCancelled", "PaymentDeclined" ...
    std::string errorCode, message;
};

// Hears from the store: never within a call to it, and only while its owner lives.
class Listener {
public:
    virtual void OnInitialized(const std::vector<Product>& products) = 0;
    virtual void OnServiceDisconnected() = 0;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    virtual void ProcessPurchase(const Purchase& purchase) = 0;  // again at each start, until it is confirmed
    virtual void OnPurchaseFailed(const Failure& failure) = 0;

protected:
    ~Listener() = default;
};

void initialize(const Owner& owner, Listener& listener, std::vector<std::string> productIds);
void initiatePurchase(const std::string& productId);
void confirmPendingPurchase(const std::string& transactionId);  // the goods are delivered

}  // namespace Billing
