#include "meta/shop/stand_in_store.h"

#include "base/file.h"
#include "meta/shop/test_shop.h"

namespace meta {
namespace {

using interfaces::PurchaseFailureReason;
using platform::StoreOrder;

// Notes what the store says.
class Cashier final : public platform::IStoreListener {
 public:
  void OnConnected() override { heard += "connected "; }
  void OnConnectionFailed(const std::string&) override { heard += "nothing "; }
  void OnPaid(const platform::StorePayment& payment) override {
    heard += "paid:" + payment.PackId + ' ';
    transaction = payment.TransactionId;
  }
  void OnPurchaseFailed(const std::string&, PurchaseFailureReason reason) override {
    heard += base::NameOf(reason) + ' ';
  }
  std::string Take() { return std::exchange(heard, ""); }
  std::string transaction;

 private:
  std::string heard;
};

class StandInStoreTest : public PlayerTest {
 protected:
  StandInStoreTest() { std::filesystem::remove_all(folder); }
  ~StandInStoreTest() override { std::filesystem::remove_all(folder); }

  // Connects as after a restart of the app, with the payments that earlier runs left behind.
  StandInStore& Connect(StandInStoreSettings settings = {}) {
    if (store) store->EndWork();
    store = container.Create<StandInStore>(folder, settings);
    store->Initialize();
    store->Connect({"chips_t2"}, cashier);
    Step(0.1);
    return *store;
  }
  void Answer(std::function<void()> shell::ConfirmPopupUiData::* answer) {
    ((*views.data.back().As<shell::ConfirmPopupUiData>()).*answer)();
  }
  void SignInAndConnect(StandInStoreSettings settings = {}) {
    Start();
    Deliver(shared::PrivateProfile{});
    Connect(std::move(settings));
    cashier.Take();
  }

  const StoreOrder order{"chips_t2", "chips", "shop"};
  const std::filesystem::path folder =
      std::filesystem::path{testing::TempDir()} / ("stand_in_store_test_" + std::to_string(getpid()));
  Cashier cashier;
  std::unique_ptr<StandInStore> store;
};

TEST_F(StandInStoreTest, RemembersAPaymentUntilItIsConfirmed) {
  SignInAndConnect();
  store->Buy(order);
  http.Reply(200, "{}");
  Answer(&shell::ConfirmPopupUiData::ConfirmAction);
  EXPECT_EQ(cashier.Take(), "paid:chips ");
  EXPECT_NE(http.requests.at(0).Url.find("AddPurchase"), std::string::npos);

  http.Reply(200, "{}");
  Connect();
  EXPECT_EQ(cashier.Take(), "connected paid:chips ");
  store->Buy(order);
  EXPECT_EQ(cashier.Take(), "DuplicateTransaction ");
  store->Confirm(cashier.transaction);
  Connect();
  EXPECT_EQ(cashier.Take(), "connected ");
}

TEST_F(StandInStoreTest, TellsOnlyThePlayerWhoPaidAndOnlyOnceHeIsSignedIn) {
  container.Start();
  base::WritePrivateFile(folder / StandInStore::PaymentsFile,
                         R"([{"PackId":"hers","TransactionId":"1","PlayerId":"anna"},)"
                         R"({"PackId":"his","TransactionId":"2","PlayerId":"ben"}])");
  Connect();
  EXPECT_EQ(cashier.Take(), "connected ");
  Profile().MyProfilesStartListen().Forget();
  // The service can't be reached for a long time: the payment is reported all the same.
  for (int attempt = 0; attempt < 60; ++attempt) http.Reply(0);
  Deliver(shared::PrivateProfile{});
  Deliver(shared::PrivateProfile{});
  for (int second = 0; second < 40; ++second) Step(1);
  EXPECT_EQ(cashier.Take(), "paid:hers ");
}

TEST_F(StandInStoreTest, WhoBeginsAnewAfterADamageGetsWhatHeHadPaidFor) {
  base::WritePrivateFile(folder / StandInStore::PaymentsFile,
                         R"([{"PackId":"hers","TransactionId":"1","PlayerId":"anna-before"},)"
                         R"({"PackId":"his","TransactionId":"2","PlayerId":"ben"}])");
  signIn.lostUserId = "anna-before";
  Start();
  Deliver(shared::PrivateProfile{});
  http.Reply(200, "{}");
  Connect();
  EXPECT_EQ(cashier.Take(), "connected paid:hers ");
  // The payment stays hers when the sign-in no longer knows of the lost account.
  signIn.lostUserId = "";
  http.Reply(200, "{}");
  Connect();
  EXPECT_EQ(cashier.Take(), "connected paid:hers ");
  store->Confirm(cashier.transaction);
  signIn.lostUserId = "anna-before";
  Connect();
  EXPECT_EQ(cashier.Take(), "connected ") << "once";
}

TEST_F(StandInStoreTest, TakesNothingWhenThePlayerOrTheServiceRefuses) {
  SignInAndConnect();
  store->Buy(order);
  Answer(&shell::ConfirmPopupUiData::CancelAction);
  EXPECT_EQ(cashier.Take(), "UserCancelled ");
  store->Buy(order);
  http.Reply(200, R"({"ErrorCode":6,"ErrorText":"no such pack"})");
  Answer(&shell::ConfirmPopupUiData::ConfirmAction);
  EXPECT_EQ(cashier.Take(), "PurchasingUnavailable ");
  Connect();
  EXPECT_EQ(cashier.Take(), "connected ");
}

TEST_F(StandInStoreTest, TellsTheServiceOfAPaymentAgainUntilItsDiskHasRoom) {
  SignInAndConnect();
  store->Buy(order);
  for (int attempt = 0; attempt < 2; ++attempt) http.Reply(507, R"({"ErrorCode":1,"ErrorText":"The disk is full"})");
  Answer(&shell::ConfirmPopupUiData::ConfirmAction);
  EXPECT_EQ(cashier.Take(), "DuplicateTransaction ") << "he reads at once that the goods follow";
  Step(10);
  cashier.Take();
  http.Reply(200, "{}");
  Step(10);
  EXPECT_EQ(cashier.Take(), "paid:chips ");
}

// As on a full disk: the file can't be changed.
TEST_F(StandInStoreTest, SellsAgainAlthoughItCantForgetAPayment) {
  SignInAndConnect();
  signIn.isSlow = true;
  store->Buy(order);
  Answer(&shell::ConfirmPopupUiData::ConfirmAction);
  const auto file = folder / StandInStore::PaymentsFile;
  const auto kept = folder / "kept";
  std::filesystem::rename(file, kept);
  std::filesystem::create_directories(file);
  http.Reply(200, R"({"ErrorCode":6,"ErrorText":"no such pack"})");
  signIn.pending.at(0).SetResult("token");
  EXPECT_EQ(cashier.Take(), "PurchasingUnavailable ");

  std::filesystem::remove(file);
  std::filesystem::rename(kept, file);
  signIn.isSlow = false;
  store->Buy(order);
  http.Reply(200, "{}");
  Answer(&shell::ConfirmPopupUiData::ConfirmAction);
  EXPECT_EQ(cashier.Take(), "paid:chips ");
}

TEST_F(StandInStoreTest, CanFailAsAPhonesStoreDoes) {
  SignInAndConnect({.failedConnections = 1, .refusal = PurchaseFailureReason::ProductUnavailable});
  store->Connect({}, cashier);
  Step(0.1);
  EXPECT_EQ(cashier.Take(), "connected ");
  store->Buy(order);
  EXPECT_EQ(cashier.Take(), "ProductUnavailable ");
  EXPECT_TRUE(views.opened.empty());
}

}  // namespace
}  // namespace meta
