/*
 * Redeems a typed code for a reward. The request runs as a flow tied to this component, and
 * success replaces the settings with the reward popup.
 */
#include "game/menu/settings/reward_code_controller.h"

#include "game/flow/rewards/system_reward_controller.h"
#include "game/menu/settings/setting_controller.h"
#include "game/menu/typed_text.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(RewardCodeController);

void RewardCodeController::OnClaim() {
    const std::string code = typedText(*inputField);
    // An empty code is ignored, as is a press while an earlier code is still being redeemed.
    if (!code.empty() && !_requesting.isRunning()) _requesting = run(*this, Redeem(code));
}

// A reward whose answer comes too late for this field isn't lost: it waits on the server.
Flow<> RewardCodeController::Redeem(std::string code) {
    C2SGetFanpageReward redeem;
    redeem.code = code;
    const RequestOptions options{.spinner = Spinner::WhenSlow};
    const auto answer = co_await request<S2CGetFanpageReward>(redeem, options);
    if (!answer.succeeded()) {
        // The settings stay open, so the player can correct the code and try again.
        NoticeController::Show("", answer.errorText());
        co_return;
    }
    SystemRewardController::createAndPopup(answer->reward);
    // Comes last, once the reward is on its way to the player.
    UIManager::Instance().CloseUI<SettingController>();
}
