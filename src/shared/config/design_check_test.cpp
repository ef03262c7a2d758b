#include "shared/config/design_check.h"

#include <fstream>
#include <gtest/gtest.h>
#include <iterator>

#include "base/error.h"
#include "base/guid.h"

namespace shared {
namespace {

namespace fs = std::filesystem;

TEST(DesignCheckTest, EveryGameHasADesignThatFitsTogether) {
  for (const GameId game : {GameId::Skat, GameId::MauMau, GameId::Tarot, GameId::Romme})
    EXPECT_NO_THROW(CheckDesign({ASSET_FOLDER "/design", game})) << base::NameOf(game);
}

class BrokenDesignTest : public testing::Test {
 protected:
  BrokenDesignTest() { fs::copy(ASSET_FOLDER "/design", folder, fs::copy_options::recursive); }
  ~BrokenDesignTest() override { fs::remove_all(folder); }

  // What the check says of the design with one change to a file.
  std::string FaultAfter(const std::string& file, const std::string& text, const std::string& change,
                         GameId game) const {
    std::ifstream stream(folder / file);
    const std::string original(std::istreambuf_iterator<char>(stream), {});
    const auto place = original.find(text);
    if (place == std::string::npos) return "no such text";
    std::ofstream(folder / file) << std::string(original).replace(place, text.size(), change);
    std::string fault;
    try {
      CheckDesign({folder, game});
    } catch (const base::Error& error) {
      fault = error.what();
    }
    std::ofstream(folder / file) << original;
    return fault;
  }

  const fs::path folder = fs::path(testing::TempDir()) / ("design_" + base::Guid::New().ToText());
};

TEST_F(BrokenDesignTest, FaultsNameFileLineAndMember) {
  struct Case {
    const char *file, *text, *change, *fault;
  };
  const Case cases[] = {
      {"common/Levels.json", "40, ", "0, ", "Levels.json:3: [1].XpToNextLevel: has to be above 0"},
      {"common/Levels.json", "item_sc", "item_cs",
       "Levels.json:3: [1].Rewards[0].Id: Inventory.json has no \"item_cs\""},
      {"common/Levels.json", "Rewards", "Reward", "Levels.json:2: [0].Reward: unknown member"},
      {"common/Offers.json", "pack_shop_chips_2", "pack_2",
       "Offers.json:8: [0].Packages[1].Id: Packs.json has no \"pack_2\""},
      {"common/Offers.json", "\"MinTotalLtr\"", "\"MaxBalance\": [{\"Id\": \"item_cs\"}], \"MinTotalLtr\"",
       "[7].MaxBalance[0].Id: Inventory.json has no \"item_cs\""},
      {"common/Offers.json", "\"MinTotalLtr\"", "\"EnabledGroupIds\": [{\"Id\": 3}], \"MinTotalLtr\"",
       "[7].EnabledGroupIds[0].Id: isn't evaluated, so others would see the offer, too"},
      {"common/Packs.json", "chips_1_t2", "chips_1_t4",
       "Packs.json:6: [0].DebitRealMoneyPack: No price definition for: shop_chips_1_t4"},
      {"common/Packs.json", "\"VirtualPrice\": 200,", "\"VirtualPrice\": 100,",
       "Packs.json:7: [0].VirtualPrice: the tier of the product says 200"},
      {"common/Packs.json", "shop_chips_2_t5", "shop_chips_1_t2", "\"shop_chips_1_t2\" is there twice"},
      {"common/DropTables.json", "\"daily_spin\": [", "\"daily_spin\": [], \"old\": [", "a wheel has 10 fields"},
      {"common/Packs.json", "pack_shop_chips_2", "pack_shop_chips_1",
       "Packs.json:14: [1].Id: \"pack_shop_chips_1\" is there twice"},
      {"maumau/Offers.json", "pack_shop_chips_2", "pack_shop_gold_2",
       "Offers.json:8: [0].Packages[1].Id: \"item_hc\" buys nothing here"},
      {"maumau/DropTables.json", "item_sc\", \"Amount\": 100000}", "item_sticker_pack_1\", \"Amount\": 1}",
       "\"item_sticker_pack_1\" buys nothing here"},
      {"common/Packs.json", "\"Amount\": 130000", "\"Amount\": 79000",
       "\"pack_shop_chips_4\" brings more at VIP rank 1"},
      {"common/Packs.json",
       "\"EcoScaleFeatures\": [{\"Id\": \"ChipsPackages\"}],\n    \"DebitRealMoneyPack\": \"upsell_offer_2_t20\"",
       "\"DebitRealMoneyPack\": \"upsell_offer_2_t20\"", "\"pack_shop_chips_4\" brings more at VIP rank 8"},
      {"common/StickerAlbums.json", "[{\"Id\": \"item_sc\", \"Amount\": 4000}]", "[]",
       "StickerAlbums.json: album 1 pays nothing for chapter 101"},
      {"skat/Tournaments.json", "\"Segments\": [", "\"Segments\": [{}, ",
       "Tournaments.json:24: [0].Segments[3]: TableGroups.json has no \"table_4\" in \"ListTournament\""},
      {"skat/StickerTableDrops.json", "table_1", "table_9",
       "StickerTableDrops.json:7: [0].StickerTableDrops[0].TableId: TableGroups.json has no \"table_9\""}};
  for (const auto& [file, text, change, fault] : cases) {
    const GameId game = std::string_view{file}.starts_with("maumau") ? GameId::MauMau : GameId::Skat;
    const std::string found = FaultAfter(file, text, change, game);
    EXPECT_NE(found.find(fault), std::string::npos) << found;
  }
}

TEST_F(BrokenDesignTest, MoneyThatIsWonBuysSomething) {
  // The tables of Tarot's lobby are free: only packs of stickers and tournaments cost chips there.
  const std::string found = FaultAfter("common/Packs.json", "\"DebitItems\": [{\"Id\": \"item_sc\"",
                                       "\"DebitItems\": [{\"Id\": \"item_hc\"", GameId::Tarot);
  for (const char* fault : {"Levels.json:3: [1].Rewards[0].Id: \"item_sc\" buys nothing here",
                            "[0].Packages[0].Id: \"item_vip\" buys nothing here"})
    EXPECT_NE(found.find(fault), std::string::npos) << fault << " is missing in\n" << found;
}

}  // namespace
}  // namespace shared
