/*
 * Runs the daily wheel's screen between a state of rest and a turn. initTurntable sets up the rest
 * from the manager's state, and a timer refreshes it each second. A tap passes the manager a
 * receiver; when the result comes back through it, playTurn spins the wheel and shows the win, and
 * collect credits it and returns to rest. The coins wait in _rewardCoins meanwhile, and creditWin
 * pays them out either on collecting or when the screen is destroyed.
 */
#include "game/flow/daily_wheel/daily_wheel_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/platform/input.h"
#include "game/activities/token_wheel/token_wheel_activity.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/release_order.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/hud/widgets/countdown.h"
#include "game/store/ad_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(DailyWheelController);
REGISTER_COMPONENT(DailyWheelSceneController);

bool DailyWheelSceneController::OnShow(ActivityBase*) {
    _wheelController = DailyWheelController::createAndPop();
    return static_cast<bool>(_wheelController);
}

void DailyWheelSceneController::Release() {
    if (_wheelController) _wheelController->Close();
    EventSceneController::Release();
}

Ref<DailyWheelController> DailyWheelController::createAndPop() {
    return UIManager::Instance().Open<DailyWheelController>();
}

void DailyWheelController::Open() {
    UISceneBase::Open();
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnOpenMenu, {this, &DailyWheelController::OnMenuOpen});
    // Store prices may change or arrive while the screen is open, so the purchase label is written
    // again then.
    events.AddListener(EventKeys::OnStoreUpdate, {this, &DailyWheelController::refreshLocalizedPrice});
    every(*this, 1, [this] { refreshExpire(); });

    const int island = KProfileManager::Instance().IslandId();
    levelLabel->setText(LocaleManager::LFormat(EnumTextKey::wheel_level, island));
    initTurntable();
    if (const TokenWheelActivity* tokenWheel = TokenWheelActivity::getTokenWheelActivity())
        if (const Ref<Sprite> own = tokenWheel->getEntranceSprite()) tokenEntranceImage->setSprite(own);

    LogManager::Instance().logWheelShow(TimeUtil::getTimeStamp(), island);
    // DestroySelf pops this entry again; the two calls must stay paired.
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::wheel);
}

void DailyWheelController::DestroySelf() {
    // A win that wasn't collected is credited as the screen goes. While a restart is releasing
    // things, the profile and the store are left alone.
    if (!ReleasedAtRestart::isReleasing()) {
        creditWin();
        StoreManager::Instance().popLogicScene();
    }
    UISceneBase::DestroySelf();
}

// At rest

static void setButtonEnable(bool enable, Button& button, Text& label) {
    button.interactable = enable;
    if (Image* image = button.object().get<Image>())
        image->setSprite(enable ? "common_button_green_middle" : "common_button_grey_middle");
    label.setColor(enable ? Color::parse("#FFFFFF") : Color::parse("#303030"));
    label.outlineColor = enable ? Color::parse("#20750A") : Color::parse("#BFBFBF");
    label.shadow = enable ? 2.0f : 0.0f;
}

// Puts the screen at rest: on opening, when the free turn comes due, and after a turn, a refusal
// or an ad that gave nothing. It brings back what hideControls hid, except the top bar, which
// collect shows.
void DailyWheelController::initTurntable() {
    const DailyWheelManager& wheel = DailyWheelManager::Instance();
    // The flags are lowered first, because refreshExpire below does nothing while wheelAnimFlag is
    // up.
    wheelAnimFlag = showsTurn = false;
    waitsForFreeTurn = !wheel.isFreeAvaliable();
    showWheel(wheel.isShowGolden());
    commonNode->showCoins(1);
    goldenNode->showCoins(wheel.getGoldenBet());
    goldenBetLabel->setText(LocaleManager::LFormat(EnumTextKey::wheel_10x_better, wheel.getGoldenBet()));

    collectButton->setActive(false);
    rewardNode->setActive(false);
    standNode->setActive(true);
    levelNode->setActive(true);
    tokenNode->setActive(TokenWheelActivity::hasWheelToShow());
    freeNode->setActive(waitsForFreeTurn);
    setButtonEnable(!waitsForFreeTurn, *freeButton, *freeLabel);
    setButtonEnable(!wheel.isReachBuyLimit(), *rechargeButton, *rechargeLabel);
    refreshLocalizedPrice();
    refreshExpire();
}

void DailyWheelController::showWheel(bool golden) {
    isGoldenTurntable = golden;
    face(golden).object().setActive(true);
    // changeTurntableAnim leaves the old wheel outside the screen, so a wheel is moved back to the
    // middle whenever it is shown.
    face(golden).object().setPosition(Vec3(0));
    face(!golden).object().setActive(false);
    rechargeButton->object().setActive(golden);
    freeButton->object().setActive(!golden);
}

void DailyWheelController::refreshExpire() {
    // During a turn or an ad the controls must stay as they are, so the timer's ticks are ignored.
    if (wheelAnimFlag) return;
    const DailyWheelManager& wheel = DailyWheelManager::Instance();
    // The free turn has come due. initTurntable then clears waitsForFreeTurn, so its own call of
    // refreshExpire doesn't lead back here.
    if (waitsForFreeTurn && wheel.isFreeAvaliable()) return initTurntable();
    timeLabel->setText(clockText(wheel.timeUntilFree()));
    refreshAd();
}

void DailyWheelController::refreshAd() {
    AdManager& ads = AdManager::Instance();
    const AdSlot* slot = ads.getRewardAdSlot(AdManager::DAILY_WHEEL);
    adButton->setActive(waitsForFreeTurn && slot && ads.isRVReady(AdManager::DAILY_WHEEL));
    // This also covers a missing slot, which the lines below dereference.
    if (!adButton->isActive()) return;
    // Shows the ads that are left out of the limit: with a limit of 5 and 2 watched, the label
    // ends in 3/5.
    adLabel->setText(fmt::format("{} {}/{}", LocaleManager::L(EnumTextKey::common_free),
                                 slot->getLimitCount() - slot->getWatchCount(), slot->getLimitCount()));
    ads.logAdButtonShow(AdManager::DAILY_WHEEL);
}

void DailyWheelController::refreshLocalizedPrice() {
    const std::string& productId = DailyWheelManager::Instance().getProductId();
    const Shared<Product> product = StoreManager::Instance().getDailyWheelProduct(productId);
    // Without a product the label keeps its text. With one, the store's localized price is
    // preferred, and the product's own priceText stands in until that is known.
    if (!product) return;
    const Billing::Product* local = StoreManager::Instance().getLocalizedProduct(productId);
    const std::string price = local ? local->localizedPriceString : std::string(product->priceText);
    rechargeLabel->setText(LocaleManager::LFormat(EnumTextKey::wheel_purchase, price));
}

void DailyWheelController::OnMenuOpen(const OpenMenuEventParam& menu) {
    if (menu.OpenStatus == 1) Animate("open");
    if (menu.OpenStatus == 2) Animate("close");
}

void DailyWheelController::onClickTokenEntrance() { TokenWheelActivity::openOrPreview(); }

void DailyWheelController::update(float) {
    if (!Input::backWentDown() || !ConfigManager::Instance().escapeEnabled) return;
    // The back key obeys the same lock as touches, so it can't interrupt what the screen has
    // locked.
    if (!UIManager::Instance().canTouchPanel()) return;
    logInfo("{} click escape", object().name());
    onClickBack();
}

void DailyWheelController::onClickBack() {
    // From a turn's result until its win is collected, the request is ignored without a message.
    if (canLeave) GameManager::Instance().SwitchToSlot();
}

// A turn

void DailyWheelController::onClickSpin() {
    DailyWheelManager::Instance().runWheel(WheelType::Free, receiverOf(WheelType::Free));
}

// wheelAnimFlag isn't raised here: a failed purchase is never reported, so nothing would lower it
// again.
void DailyWheelController::onRecharge() {
    DailyWheelManager::Instance().purchaseForWheel(receiverOf(WheelType::Golden));
}

void DailyWheelController::onClickAd() {
    // Raised before the ad starts, so that the timer can't set up the wheel or bring back the ad
    // button behind it.
    wheelAnimFlag = true;
    adButton->setActive(false);
    // The callback holds the receiver and not this, so an ad that ends after the screen has gone
    // still gets its turn, and the manager credits the coins.
    const auto onClosed = [receiver = receiverOf(WheelType::Ad)](bool rewarded) {
        if (rewarded) DailyWheelManager::Instance().runWheel(WheelType::Ad, receiver);
        else receiver(std::nullopt);
    };
    if (!AdManager::Instance().showRewardVideo(AdManager::DAILY_WHEEL, onClosed)) initTurntable();
}

// One turn shows at a time: the coins of a late ad or purchase that meets another are only credited.
DailyWheelManager::Receiver DailyWheelController::receiverOf(WheelType type) {
    return [screen = Ref<DailyWheelController>(this), type](std::optional<Turn> turn) {
        // False tells the manager to credit the coins itself. It also keeps a failed request from
        // resetting a turn that is being shown.
        if (!screen || screen->showsTurn) return false;
        if (turn) run(*screen, screen->playTurn(type, *turn));
        else screen->initTurntable();
        return true;
    };
}

Flow<> DailyWheelController::playTurn(WheelType type, Turn turn) {
    // The lock lives in the coroutine's frame, through every wait, until the collect button has
    // grown in.
    const Hold touches = UIManager::Instance().LockTouches();
    // The win is stored before the first wait, so that DestroySelf can credit it if the screen
    // goes during the spin. A negative amount counts as 0.
    _rewardCoins = std::max<std::int64_t>(turn.coins, 0);
    _booked = std::make_unique<OnTheWay>(Item(ItemType::Coin, _rewardCoins));
    wheelAnimFlag = showsTurn = true;
    canLeave = false;
    // The turn decides the wheel, not what was in view: an ad's turn started beside the golden
    // wheel is shown on the common one.
    showWheel(type == WheelType::Golden);
    hideControls();
    LogManager::Instance().logWheelSpin(static_cast<int>(type), turn.rewardIndex,
                                        KProfileManager::Instance().IslandId(), turn.coins);
    co_await face(isGoldenTurntable).spinTo(turn.rewardIndex);
    logInfo("onRotaryEnd === ");
    co_await showRewardEffect();
}

void DailyWheelController::hideControls() {
    if (TopUIController* bar = TopUIController::Current()) bar->Hide();
    for (Object* control :
         {&freeButton->object(), &*freeNode, &*standNode, &*levelNode, &rechargeButton->object(), &*adButton, &*tokenNode})
        control->setActive(false);
}

static Tween growIn(Object& node) {
    node.setActive(true);
    node.setScale(0.0f);
    return scaleTo(node, 1, 0.3);
}

Flow<> DailyWheelController::showRewardEffect() {
    rewardLabel->setText(Util::toThreeParts(_rewardCoins));
    co_await growIn(*rewardNode).ease(Ease::InSine);
    co_await effectNode->rise();
    // The button comes last, so the win can be collected only after its amount and coins have been
    // shown.
    co_await growIn(*collectButton);
}

void DailyWheelController::onCollect() {
    // The first tap finds canLeave false, sets it and starts collect; a second finds it true and
    // does nothing. Leaving is allowed from here on, since DestroySelf credits whatever collect
    // hasn't yet.
    if (!std::exchange(canLeave, true)) run(*this, collect());
}

Flow<> DailyWheelController::collect() {
    const Hold touches = UIManager::Instance().LockTouches();
    if (TopUIController* bar = TopUIController::Current()) bar->Show();
    // Not awaited, so that the reward and the button shrink together.
    scaleTo(*rewardNode, 0, 0.3);
    co_await scaleTo(*collectButton, 0, 0.3);
    co_await effectNode->streamAway();
    // Credited before the wheels change, so nothing is owed any more if the screen closes during
    // that movement.
    creditWin();
    // The turn may have changed which wheel is due. After a free turn with nothing bought today
    // the golden one slides in; after a purchase the common one returns.
    if (DailyWheelManager::Instance().isShowGolden() != isGoldenTurntable) co_await changeTurntableAnim();
    initTurntable();
}

void DailyWheelController::creditWin() {
    _booked.reset();
    // The exchange makes a second call harmless: with 5000 won, the first call adds 5000 and the
    // next finds 0.
    if (const std::int64_t coins = std::exchange(_rewardCoins, 0))
        KProfileManager::Instance().AddCoins(coins, ItemChangeReason::DAILY_WHEEL);
}

// Slides the current wheel out to the left and the other in from the right. It leaves
// isGoldenTurntable and the buttons to the initTurntable that follows in collect.
Flow<> DailyWheelController::changeTurntableAnim() {
    constexpr float outside = 800;  // also of a tablet's screen
    Object &current = face(isGoldenTurntable).object(), &target = face(!isGoldenTurntable).object();
    co_await moveXTo(current, -outside, 0.6).ease(Ease::InSine);
    current.setActive(false);
    target.setActive(true);
    target.setPosition({outside, 0, 0});
    co_await moveXTo(target, 0, 0.6).ease(Ease::OutSine);
}
