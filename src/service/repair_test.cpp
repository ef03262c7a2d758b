#include <fstream>

#include "base/file.h"
#include "service/database.h"
#include "service/game_design.h"
#include "service/test_service.h"
#include "shared/config/config_requests.h"
#include "shared/design/item_list.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/firebase/document_record.h"
#include "shared/wire/troubles.h"

namespace service {
namespace {

using namespace shared::MetaGameRequests;
using shared::AccountRoutes;

// How a service deals with damaged data.
class RepairTest : public testing::Test {
 protected:
  RepairTest() {
    Start();
    Enter();
  }

  void Start() {
    running = std::make_unique<Service>(TestOptions(folder));
    app.address = shared::GameAddress(running->Info(), "skt");
  }
  void Enter() {
    app.SignIn();
    app.Call<Login>({});
  }
  const shared::SignInReply& ComeBack() {
    return app.session = app.Account(AccountRoutes::RefreshSession, app.session.RefreshToken);
  }
  std::vector<std::string> DamagedFiles() const {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(folder.Path()))
      if (entry.path().filename().string().starts_with("skt-damaged-") && entry.path().extension() == ".db")
        names.push_back(entry.path());
    return names;
  }
  // Overwrites the first page of a table, which isn't read before the table is needed.
  void SpoilTable(const std::string& table) const {
    std::int64_t page = 0, size = 0;
    {
      const Database database(file);
      auto pages = database.Prepare("SELECT rootpage FROM sqlite_master WHERE name = ?");
      ASSERT_TRUE(pages.Bind(table).Step());
      page = pages.Number(0);
      auto sizes = database.Prepare("PRAGMA page_size");
      ASSERT_TRUE(sizes.Step());
      size = sizes.Number(0);
    }
    std::fstream raw(file, std::ios::in | std::ios::out | std::ios::binary);
    raw.seekp((page - 1) * size);
    raw << std::string(static_cast<std::size_t>(size), 'x');
  }
  void SpoilDocument(const std::string& path, const char* fields) const {
    const Database database(file);
    database.Prepare("UPDATE documents SET fields = ? WHERE collection || '/' || name = ?")
        .Bind(fields)
        .Bind(path)
        .Run();
  }
  std::string TextOfDocument(const std::string& path) const {
    const Database database(file);
    auto rows = database.Prepare("SELECT fields FROM documents WHERE collection || '/' || name = ?");
    return rows.Bind(path).Step() ? rows.Text(0) : "";
  }
  template <class Record>
  Record Read(const std::string& path) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = path});
    return shared::FromDocument<Record>(shared::FieldsFromJson(talk.Next().Documents.at(0).Fields.value()));
  }

  TemporaryFolder folder;
  const std::string file = folder.Path() + "/skt.db";
  AppNetwork network;
  std::unique_ptr<Service> running;
  TestApp app{network, ""};
};

TEST_F(RepairTest, AfterADamageTheGameBeginsAnewAndSaysWhy) {
  for (const std::size_t damages : {1u, 2u}) {
    running.reset();
    base::WritePrivateFile(file, std::string(5000, 'x'));
    Start();
    EXPECT_EQ(ComeBack().Error, shared::ProgressDamaged);
    EXPECT_EQ(DamagedFiles().size(), damages) << "each is kept";
    Enter();
    EXPECT_EQ(ComeBack().Error, "");
  }
}

TEST_F(RepairTest, DamageThatShowsLateSendsEverybodyHomeToBeginAnew) {
  running.reset();
  SpoilTable("sessions");
  Start();
  DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Path = app.Own("Inventory")});
  EXPECT_EQ(talk.Next().Error, "") << "the rest can still be read";
  EXPECT_TRUE(DamagedFiles().empty());

  const std::string question = base::ToJson(shared::SignInRequest{app.session.RefreshToken});
  EXPECT_EQ(network.Send({.Url = app.address + '/' + AccountRoutes::RefreshSession, .Body = question}).Status, 500);
  talk.WaitForRefusal();
  EXPECT_EQ(ComeBack().Error, shared::ProgressDamaged);
  ASSERT_EQ(DamagedFiles().size(), 1u);
  EXPECT_TRUE(std::filesystem::exists(DamagedFiles().front() + "-wal")) << "what came last";
  Enter();
}

// When a column's name is damaged, SQLite only reports an unknown column until it is told to check the file.
TEST_F(RepairTest, ADamageToTheNamesOfColumnsIsFoundAllTheSame) {
  running.reset();
  SpoilTable("sessions");
  std::string bytes = *base::ReadFile(file);
  const std::string column = "fields TEXT";
  const auto place = bytes.find(column);
  ASSERT_NE(place, std::string::npos);
  base::WritePrivateFile(file, bytes.replace(place, 1, "y"));
  Start();
  EXPECT_EQ(ComeBack().Error, shared::ProgressDamaged);
}

TEST_F(RepairTest, ADocumentThatCantBeReadCostsOnlyItself) {
  app.Call<BuyPack>({.PackId = "pack_welcome_gift"});
  app.Call<SetPlayerName>({"Anna", "profile"});
  const std::string levels = "c154d005-15fc-450d-8364-b5d9c4ab5246";
  const std::string variant = "Default/v1/FrontendConfig/" + levels + "/Variant/" +
                              app.Call<shared::ConfigRequests::GetVariants>({}).Variants.at(levels);
  const auto design = Read<shared::ConfigValueData>(variant).Value;

  const char* const first = R"({"PlayerName":")";
  for (const char* rubbish : {first, R"({"Level":"high","PlatformUserId":[1],"Value":"[]","DeletedDate":"x"})"}) {
    const auto goods = Read<shared::ItemContainer>(app.Own("Inventory")).Items;
    running.reset();
    SpoilDocument(variant, rubbish);
    for (const char* own : {"PublicProfile", "PrivateProfile", "Timer", "UserPrefs", "BackendProfile"})
      SpoilDocument(app.Own(own), rubbish);
    Start();
    EXPECT_EQ(ComeBack().Error, "");
    app.Call<Login>({});
    EXPECT_EQ(Read<shared::ConfigValueData>(variant).Value, design);
    EXPECT_TRUE(Read<shared::PublicProfile>(app.Own("PublicProfile")).PlayerName.starts_with("Guest_"));
    EXPECT_EQ(Read<shared::ItemContainer>(app.Own("Inventory")).Items, goods);
    EXPECT_EQ(TextOfDocument("Damaged/1/" + app.Own("PublicProfile")), first) << "can still be mended by hand";
    app.Call<RefreshOffers>({});
    app.Call<BuyPack>({.PackId = "pack_free_chips_timer"});
  }
}

TEST_F(RepairTest, WhatWasPutAsideCanBePutBackWhileTheServiceRuns) {
  app.Call<BuyPack>({.PackId = "pack_welcome_gift"});
  const auto goods = Read<shared::ItemContainer>(app.Own("Inventory")).Items;
  const std::string whole = TextOfDocument(app.Own("Inventory"));
  for (const std::string& damaged : {whole.substr(1), std::string("rubbish")}) {
    SpoilDocument(app.Own("Inventory"), damaged.c_str());
    app.Call<Login>({});
    EXPECT_NE(Read<shared::ItemContainer>(app.Own("Inventory")).Items, goods) << "he begins anew";
  }
  EXPECT_EQ(TextOfDocument("Damaged/2/" + app.Own("Inventory")), "rubbish");

  // The README's own command.
  std::string command = base::ReadFile("README.md").value();
  command = command.substr(command.find("UPDATE"), command.find("\nEND") - command.find("UPDATE"));
  for (const auto& [place, text] :
       {std::pair{std::string("PLAYER"), app.UserId()}, {"{ALL THAT BELONGS INTO IT}", whole}})
    command.replace(command.find(place), place.size(), text);
  const Database database(file);
  database.Prepare(command).Run();
  app.Call<Login>({});
  EXPECT_EQ(Read<shared::ItemContainer>(app.Own("Inventory")).Items, goods);
}

}  // namespace
}  // namespace service
