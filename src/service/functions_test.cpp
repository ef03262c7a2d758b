#include <map>

#include "service/game_design.h"
#include "service/test_clock.h"
#include "service/test_service.h"
#include "shared/config/config_requests.h"
#include "shared/design/item_list.h"
#include "shared/domains/cheats.h"
#include "shared/domains/inbox.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/domains/missions.h"
#include "shared/domains/timers.h"
#include "shared/firebase/document_record.h"
#include "shared/wire/device_id_helper.h"

namespace service {
namespace {

using namespace shared::MetaGameRequests;
using shared::Item;
using shared::ItemConstants;

class FunctionsTest : public testing::Test {
 protected:
  FunctionsTest() {
    app.SignIn();
    app.Call<Login>({});
  }

  template <class Record>
  Record Read(const std::string& path) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = path});
    const auto answer = talk.Next();
    EXPECT_EQ(answer.Error, "");
    const auto& fields = answer.Documents.at(0).Fields;
    return fields ? shared::FromDocument<Record>(shared::FieldsFromJson(*fields)) : Record{};
  }
  int Amount(const char* id) {
    return shared::ItemListExtensions::GetAmount(Read<shared::ItemContainer>(app.Own("Inventory")).Items, id);
  }
  template <class Function>
  std::string Refused(const typename Function::RequestPayload& payload) {
    const auto envelope = app.PostJson(Function::RequestType, base::ToJson(payload, {.writeNulls = false}));
    EXPECT_EQ(envelope.ErrorCode, shared::RequestErrorCode::InvalidData);
    return envelope.ErrorText;
  }

  // Sessions have to be renewed each hour.
  void PassTime(base::Duration time) {
    clock.Step(time);
    app.session = app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken);
  }
  base::Duration UntilMidnight() const { return std::chrono::ceil<std::chrono::days>(clock.UtcNow()) - clock.UtcNow(); }

  TemporaryFolder folder;
  SharedClock clock;
  Service running{TestOptions(folder), std::make_unique<SharedClock>(clock)};
  AppNetwork network;
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  TestApp app{network, shared::GameAddress(running.Info(), "skt")};
};

TEST_F(FunctionsTest, TheFirstLoginMakesAPlayer) {
  const auto profile = Read<shared::PublicProfile>(app.Own("PublicProfile"));
  EXPECT_EQ(profile.Level, 1);
  EXPECT_EQ(profile.LoginCounter, 1);
  EXPECT_TRUE(profile.PlayerName.starts_with("Guest_"));
  EXPECT_EQ(Read<shared::ItemContainer>(app.Own("Inventory")).Items, design.StartInventory);
  EXPECT_TRUE(profile.Avatar.starts_with("Avatar_Male_")) << profile.Avatar;
  const std::string id = Read<shared::PrivateProfile>(app.Own("PrivateProfile")).PlatformUserId;
  EXPECT_EQ(id.size(), 19u);
  app.Call<Login>({});
  EXPECT_EQ(Read<shared::PrivateProfile>(app.Own("PrivateProfile")).PlatformUserId, id);
}

TEST_F(FunctionsTest, ADeviceOpensItsAccountOnlyWithTheSalt) {
  TestApp device(network, app.address);
  const std::string checksum = shared::DeviceIdHelper::HashDeviceId("device", running.Info().GuestSalt);
  std::string userId;
  for (int start = 0; start < 2; ++start) {
    const auto reply = device.Account(shared::AccountRoutes::SignInWithCustomToken,
                                      device.Call<GetGuestToken>({"device", checksum}).GuestToken);
    EXPECT_EQ(reply.Error, "");
    if (start == 0) userId = reply.User.UserId;
    EXPECT_EQ(reply.User.UserId, userId);
  }
  const auto envelope = device.PostJson("GetGuestToken", R"({"DeviceId":"device","Checksum":"0"})");
  EXPECT_EQ(envelope.ErrorCode, shared::RequestErrorCode::InvalidData);
  // An ID token is no guest token.
  EXPECT_NE(device.Account(shared::AccountRoutes::SignInWithCustomToken, app.session.IdToken).Error, "");
}

TEST_F(FunctionsTest, ASessionLastsAnHour) {
  clock.Step(std::chrono::minutes{59});
  EXPECT_EQ(app.Post("Login", "{}").Status, 200);
  clock.Step(std::chrono::minutes{1});
  for (const char* route : {"Login", "TrackEvent/EnterScreen"}) EXPECT_EQ(app.Post(route, "{}").Status, 401) << route;
  EXPECT_EQ(app.Post("TrackEvent/LoadingStep", "{}").Status, 200) << "it is reported before the sign-in";
}

TEST_F(FunctionsTest, TheSameRequestActsOnce) {
  const std::string gift = R"({"PackId":"pack_welcome_gift","IgnoreScalingGroups":[]})";
  const auto first = app.Post("BuyPack", gift, "request");
  EXPECT_EQ(first.Status, 200);
  const int chips = Amount(ItemConstants::SC);
  EXPECT_EQ(chips, design.FindPack("pack_welcome_gift")->CreditItems.at(0).Amount);

  EXPECT_EQ(app.PostJson("BuyPack", gift, "request").Payload,
            base::FromJson<shared::BackendResponseInternal>(first.Body).Payload);
  EXPECT_EQ(Amount(ItemConstants::SC), chips);
  EXPECT_EQ(app.Post("Login", "{}", "request").Status, 400);
  // The voucher is used up.
  EXPECT_EQ(app.Post("BuyPack", gift, "another request").Status, 400);
  EXPECT_EQ(Amount(ItemConstants::SC), chips);
}

TEST_F(FunctionsTest, APaymentIsBookedOnce) {
  using shared::CheatsRequests::AddPurchase;
  const BuyPack::RequestPayload purchase{.PackId = "pack_shop_chips_1", .TransactionId = "t1"};
  EXPECT_EQ(Refused<BuyPack>(purchase), "The store knows of no such payment");
  app.Call<AddPurchase>({"pack_shop_chips_1", "t1", shared::Store::Google, "shop"});
  EXPECT_EQ(Read<shared::PrivateProfile>(app.Own("PrivateProfile")).PendingPurchases.size(), 1u);

  // The shop and the check of pending purchases may both ask, each with a request of its own.
  const auto bought = app.Call<BuyPack>(purchase, "one");
  EXPECT_EQ(app.Call<BuyPack>(purchase, "two").CreditedItems, bought.CreditedItems);
  EXPECT_EQ(Amount(ItemConstants::SC), shared::ItemListExtensions::GetAmount(bought.CreditedItems, ItemConstants::SC));
  app.Call<AddPurchase>({"pack_shop_chips_1", "t1", shared::Store::Google, "shop"});
  EXPECT_TRUE(Read<shared::PrivateProfile>(app.Own("PrivateProfile")).PendingPurchases.empty());
}

TEST_F(FunctionsTest, NobodyPaysInAnotherGamesCurrency) {
  app.Post("BuyPack", R"({"PackId":"pack_welcome_gift","IgnoreScalingGroups":[]})", "gift");
  const int chips = Amount(ItemConstants::SC);
  EXPECT_GE(chips, design.FindPack("pack_sticker_1_for_chips")->DebitItems.at(0).Amount);
  EXPECT_EQ(Refused<BuyPack>({.PackId = "pack_sticker_1_for_chips"}), "The pack is not on offer");
  EXPECT_EQ(Amount(ItemConstants::SC), chips);
}

TEST_F(FunctionsTest, OffersRotateAndEndWhenTheyAreUsedUp) {
  using shared::CheatsRequests::AddPurchase;
  const auto packOf = [this](const std::string& offerId) -> std::string {
    for (const auto& offer : app.Call<RefreshOffers>({}).RunningOffers)
      if (offer.Id == offerId) return offer.Packs.at(0).PackageId;
    return "";
  };
  for (const char* expected : {"1", "2", "3", "1"}) {
    EXPECT_EQ(packOf("starterShopOffers"), std::string("pack_starter_offer_") + expected);
    PassTime(std::chrono::hours{4});
  }
  for (const char* payment : {"t1", "t2"}) {
    app.Call<AddPurchase>({"pack_starter_offer_1", payment, shared::Store::Google, "shop"});
    EXPECT_FALSE(app.Call<BuyPack>({.PackId = "pack_starter_offer_1", .TransactionId = payment}).CreditedItems.empty())
        << "paid is paid";
  }
  PassTime(std::chrono::hours{4});
  EXPECT_EQ(packOf("starterShopOffers"), "") << "for who has never bought anything";
  EXPECT_NE(packOf("upsellShopOffers"), "");
  EXPECT_EQ(Refused<AddPurchase>({"pack_of_lies", "t3", shared::Store::Google, "shop"}),
            "The store sells no such pack");
}

TEST_F(FunctionsTest, TheDailySpinPaysWhatItsFieldSaysAndWaitsForMidnight) {
  const auto offers = app.Call<RefreshOffers>({}).RunningOffers;
  EXPECT_GE(offers.size(), 8u);
  const auto spin = app.Call<BuyPack>({.PackId = "pack_free_daily_spin"});
  const auto& field = design.DropTables.at("daily_spin").at(static_cast<std::size_t>(spin.DropTableIndexResult));
  EXPECT_EQ(spin.DropTablePayout, std::vector<Item>{field.Item});
  EXPECT_EQ(Amount(field.Item.Id.c_str()), field.Item.Amount);
  PassTime(UntilMidnight() - std::chrono::minutes{1});
  for (const char* wheel : {"pack_free_daily_spin", "pack_free_daily_spin_double"})
    EXPECT_EQ(Refused<BuyPack>({.PackId = wheel}), "The pack is not available yet");
  PassTime(std::chrono::minutes{1});
  app.Call<BuyPack>({.PackId = "pack_free_daily_spin"});
}

TEST_F(FunctionsTest, VideosArePaidOnlyWhereAppsShowThem) {
  app.Call<RefreshOffers>({});
  for (const char* pack : {"pack_free_chips_video", "pack_free_daily_spin_double"})
    EXPECT_EQ(Refused<BuyPack>({.PackId = pack}), "No app shows this video");
  EXPECT_EQ(Amount(ItemConstants::SC), 0);
  app.Call<BuyPack>({.PackId = "pack_free_daily_spin"});

  TemporaryFolder otherFolder;
  ServiceOptions options = TestOptions(otherFolder);
  options.videos = {"skt/free_chips", "maum/daily_bonus"};
  const Service other(options, std::make_unique<SharedClock>());
  app.address = shared::GameAddress(other.Info(), "skt");
  app.SignIn();
  app.Call<Login>({});
  for (int video = 0; video < 8; ++video) app.Call<BuyPack>({.PackId = "pack_free_chips_video"});
  EXPECT_GT(Amount(ItemConstants::SC), 0);
  EXPECT_EQ(Refused<BuyPack>({.PackId = "pack_free_chips_video"}), "No more videos today");
  EXPECT_EQ(Refused<BuyPack>({.PackId = "pack_free_daily_spin_double"}), "No app shows this video");
}

TEST_F(FunctionsTest, AFinishedTimerLeavesAndARunningOneIsToldAgain) {
  app.Call<RefreshOffers>({});
  app.Call<BuyPack>({.PackId = "pack_free_chips_timer"});
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Operation = shared::DocumentOperation::Listen, .Path = app.Own("Timer")});
  talk.Next();
  clock.Step(std::chrono::seconds{10});
  app.Call<FinishTimer>({"pack_free_chips_timer"});
  const auto timer = shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields);
  EXPECT_EQ(*shared::FindField(timer, "pack_free_chips_timer.duration"),
            shared::DocumentValue(design.FindPack("pack_free_chips_timer")->DebitTimer->Amount - 10));
  PassTime(std::chrono::hours{24});
  app.Call<FinishTimer>({"pack_free_chips_timer"});
  DocumentTalk later(network, app.address, app.session.IdToken);
  later.Send({.Id = 1, .Path = app.Own("Timer")});
  EXPECT_TRUE(shared::FieldsFromJson(*later.Next().Documents.at(0).Fields).empty());
}

TEST_F(FunctionsTest, MissionsMoveIntoTheFuture) {
  app.Call<shared::MissionsRequests::RefreshMissions>({});
  const auto missions = Read<shared::MissionsProgress>(app.Own("Missions"));
  EXPECT_GT(missions.CurrentSeasonProgress->EndDate, clock.UtcNow());
  EXPECT_GT(missions.CurrentSeasonProgress->DailyTasksReset, clock.UtcNow());
  EXPECT_FALSE(missions.CurrentSeasonProgress->DailyTasks.empty());
}

TEST_F(FunctionsTest, NewTasksComeAtMidnight) {
  const auto day = [this] {
    app.Call<shared::MissionsRequests::RefreshMissions>({});
    return Read<shared::MissionsProgress>(app.Own("Missions")).DailyMissionsCounter;
  };
  const int first = day();
  PassTime(UntilMidnight() - std::chrono::minutes{1});
  EXPECT_EQ(day(), first);
  PassTime(std::chrono::minutes{1});
  EXPECT_EQ(day(), first + 1);
}

TEST_F(FunctionsTest, NamesFollowTheRules) {
  app.Call<SetPlayerName>({"Jörg_7", "profile"});
  EXPECT_EQ(Read<shared::PublicProfile>(app.Own("PublicProfile")).PlayerName, "Jörg_7");
  EXPECT_EQ(Refused<SetPlayerName>({"a b c", "profile"}), "Not a name for a player");
  EXPECT_EQ(Refused<SetAvatar>({"Avatar_Male_1", std::string(199, 'x') + "ä", "profile"}),
            "Not the source of an avatar");
  EXPECT_EQ(Refused<SetAvatar>({"http://example.com/spy.png", "", "profile"}), "Not an avatar");
  app.Call<SetAvatar>({"Avatar_Female_2", "", "profile"});
  EXPECT_EQ(Refused<SetPlayerRegion>({"Atlantis", "profile"}), "Not a region");
  EXPECT_EQ(Refused<ClaimLevelUpReward>({2}), "No reward waits for this level");
}

TEST_F(FunctionsTest, OnlyTheLinkToAPhotoOfHisOwnIsAnAvatar) {
  const std::string photo = "https://example.com/fan.png";
  const auto link = [this](const std::string& provider, const std::string& url) {
    const shared::SignInRequest proof{"card fan " + url, provider, app.session.IdToken};
    const auto reply =
        network.Send({.Url = app.address + '/' + shared::AccountRoutes::LinkCredential, .Body = base::ToJson(proof)});
    return base::FromJson<shared::SignInReply>(reply.Body).User.Providers;
  };
  EXPECT_EQ(Refused<SetAvatar>({photo, "facebook.com", "profile"}), "Not an avatar");
  EXPECT_EQ(link("facebook.com", photo), (std::vector<shared::LinkedProvider>{{"facebook.com", photo}}));
  app.Call<SetAvatar>({photo, "facebook.com", "profile"});
  EXPECT_EQ(Read<shared::PublicProfile>(app.Own("PublicProfile")).Avatar, photo);

  // Seventy such players on a tournament's board kept everybody else who had joined it out of the lobby.
  const std::string endless = photo + std::string(60'000, 'x');
  link("elsewhere.com", endless);
  EXPECT_EQ(Refused<SetAvatar>({endless, "elsewhere.com", "profile"}), "Not an avatar");
}

TEST_F(FunctionsTest, ADeletedAccountCanComeBackForAWhile) {
  app.Call<DeleteAccount>({});
  EXPECT_TRUE(app.Call<Login>({}).UserDeletedDate);
  app.Call<RestoreDeletedAccount>({});
  EXPECT_FALSE(app.Call<Login>({}).UserDeletedDate);
  app.Call<DeleteAccount>({});
  PassTime(std::chrono::days{31});
  EXPECT_EQ(app.Call<Login>({}).UserDeletedLongerThanRestoreTimeout, true);
  EXPECT_EQ(app.PostJson("RestoreDeletedAccount", "{}").ErrorCode, shared::RequestErrorCode::PlayerDeleted);
}

TEST_F(FunctionsTest, ADeviceBeginsAnewWhenItsAccountIsGone) {
  TestApp device(network, app.address);
  const std::string checksum = shared::DeviceIdHelper::HashDeviceId("device", running.Info().GuestSalt);
  const auto signIn = [&] {
    device.session = {};
    const std::string token = device.Call<GetGuestToken>({"device", checksum}).GuestToken;
    device.session = device.Account(shared::AccountRoutes::SignInWithCustomToken, token);
    return device.UserId();
  };
  const std::string first = signIn();
  device.Call<DeleteAccount>({});
  clock.Step(std::chrono::days{29});
  EXPECT_EQ(signIn(), first) << "he may still change his mind";
  clock.Step(std::chrono::days{2});
  const std::string second = signIn();
  EXPECT_NE(second, first);
  EXPECT_FALSE(device.Call<Login>({}).UserDeletedDate);
  EXPECT_EQ(signIn(), second);
}

TEST_F(FunctionsTest, AppsCanFollowTheDesignOfTheService) {
  const auto variants = app.Call<shared::ConfigRequests::GetVariants>({}).Variants;
  const std::string levels = "c154d005-15fc-450d-8364-b5d9c4ab5246";
  const auto variant =
      Read<shared::ConfigValueData>("Default/v1/FrontendConfig/" + levels + "/Variant/" + variants.at(levels));
  EXPECT_EQ(base::FromJson<std::vector<shared::LevelDefinition>>(variant.Value), design.Levels);
}

TEST_F(FunctionsTest, CheatsNeedAServiceThatAllowsThem) {
  const std::string cheat = R"({"ItemsToAdd":[{"Id":"item_xp","Amount":10}]})";
  EXPECT_EQ(app.PostJson("CheatsRequests_AddRewards", cheat).ErrorText,
            "Unknown function \"CheatsRequests_AddRewards\"");

  TemporaryFolder otherFolder;
  ServiceOptions options = TestOptions(otherFolder);
  options.allowsCheats = true;
  const Service other(options);
  app.address = shared::GameAddress(other.Info(), "skt");
  app.SignIn();
  app.Call<Login>({});
  EXPECT_EQ(app.PostJson("CheatsRequests_AddRewards", cheat).ErrorText, "");
  EXPECT_EQ(Read<shared::PublicProfile>(app.Own("PublicProfile")).Level, 2);
  const int before = Amount(ItemConstants::SC);
  app.Call<ClaimLevelUpReward>({2});
  EXPECT_EQ(Amount(ItemConstants::SC) - before, design.Levels.at(1).Rewards.at(0).Amount);
  EXPECT_EQ(Refused<ClaimLevelUpReward>({2}), "No reward waits for this level");
}

TEST_F(FunctionsTest, PaymentsNeedAStoreWhenStrangersCanCall) {
  TemporaryFolder otherFolder;
  ServiceOptions options = TestOptions(otherFolder);
  options.host = "0.0.0.0";
  const Service open(options);
  app.address = shared::GameAddress(open.Info(), "skt");
  app.SignIn();
  app.Call<Login>({});
  EXPECT_EQ(app.PostJson("CheatsRequests_AddPurchase", "{}").ErrorText,
            "Unknown function \"CheatsRequests_AddPurchase\"");
}

// Two functions: one with a long answer, and one that writes a little.
class AnswersTest : public testing::Test {
 protected:
  using Tell = shared::ConfigRequests::GetVariants;
  AnswersTest() {
    functions.Add<Tell>(*this, &AnswersTest::TellALot);
    functions.Add<SetPlayerName>(*this, &AnswersTest::Rename);
  }
  Reply<Tell> TellALot(UserId, const shared::EmptyPayload&) { return {{{"design", std::string(10'000, 'x')}}}; }
  shared::EmptyPayload Rename(UserId userId, Request<SetPlayerName> request) {
    ++renamed;
    store.Write("Names/" + userId, {{"Name", request.PlayerName}});
    return {};
  }
  void Call(const std::string& requestId, const std::string& route, const std::string& body) {
    functions.Run({"anna", requestId, route, body});
  }
  std::int64_t Pages() {
    auto rows = database.Prepare("PRAGMA page_count");
    rows.Step();
    return rows.Number(0);
  }

  TemporaryFolder folder;
  Database database{folder.Path() + "/answers.db"};
  DocumentStore store{database};
  base::SteppedClock clock;
  Functions functions{database, store, clock};
  int renamed = 0;
};

TEST_F(AnswersTest, NobodyFillsTheDiskByCalling) {
  const auto before = Pages();
  for (int call = 0; call < 300; ++call) {
    const std::string number = std::to_string(call);
    Call(number, Tell::RequestType, "{}");
    Call(number + std::string(90, 'x'), SetPlayerName::RequestType, R"({"PlayerName":")" + number + "\"}");
  }
  EXPECT_LT(Pages() - before, 20);
}

TEST_F(AnswersTest, ARetryOfTheLatestCallsChangesNothing) {
  // Even after the clock has jumped.
  for (const auto time : {std::chrono::hours{24 * 400}, -std::chrono::hours{24 * 400}}) {
    clock.SetUtcNow(clock.UtcNow() + time);
    for (int call = 0; call < 200; ++call) {
      const std::string id = std::to_string(time.count()) + '/' + std::to_string(call);
      for (int attempt = 0; attempt < 2; ++attempt)
        Call(id, SetPlayerName::RequestType, R"({"PlayerName":")" + id + "\"}");
    }
  }
  EXPECT_EQ(renamed, 400);
}

TEST_F(AnswersTest, NobodyWaitsUntilTheAnswersOfADayAreGone) {
  const auto count = [this] {
    auto rows = database.Prepare("SELECT count(*) FROM kept_answers");
    rows.Step();
    return rows.Number(0);
  };
  const auto rename = [this](const std::string& userId) {
    functions.Run({userId, "1", SetPlayerName::RequestType, R"({"PlayerName":"Anna"})"});
  };
  for (int player = 0; player < 200; ++player) rename("early" + std::to_string(player));
  clock.Step(std::chrono::hours{25});
  rename("first");
  EXPECT_GT(count(), 100);
  for (int player = 0; player < 100; ++player) rename("late" + std::to_string(player));
  EXPECT_EQ(count(), 101);
}

TEST(GameDesignTest, EveryGameCanBePlayedByItsData) {
  for (const auto game : {shared::GameId::Skat, shared::GameId::MauMau, shared::GameId::Romme, shared::GameId::Tarot}) {
    const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", game)};
    EXPECT_NE(design.FindTable("Tutorial", "table_1"), nullptr);
    for (const auto& offer : design.Offers)
      for (const auto& pack : offer.Packages) EXPECT_NE(design.FindPack(pack.Id), nullptr) << pack.Id;
    for (const auto& pack : design.Packs) {
      if (!pack.CreditDropTable.empty()) EXPECT_EQ(design.DropTables.at(pack.CreditDropTable).size(), 10u);
    }
    for (const auto& tournament : design.Tournaments)
      EXPECT_NE(design.FindTable(tournament.TableGroupId, "table_1"), nullptr);
  }
}

}  // namespace
}  // namespace service
