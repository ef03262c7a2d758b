#include "engine/drawing/sprites.h"

#include <SDL_image.h>
#include <cstring>
#include <gtest/gtest.h>

#include "engine/test_stage.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

// A picture that is 64 pixels high.
template <class Save>
std::string Make(Save save, int width = 64) {
  const SurfacePointer surface{SDL_CreateRGBSurfaceWithFormat(0, width, 64, 24, SDL_PIXELFORMAT_RGB24)};
  std::string data(std::size_t{1} << 16, '\0');
  SDL_RWops* const target = SDL_RWFromMem(data.data(), static_cast<int>(data.size()));
  save(surface.get(), target);
  data.resize(static_cast<std::size_t>(SDL_RWtell(target)));
  SDL_RWclose(target);
  return data;
}

// The size limit must hold before anything is unpacked, even if a false header stands in front of the real one.
TEST(SpritesTest, RefusesPicturesThatHideTheirSize) {
  TestStage stage;
  const auto accepts = [&](const std::string& data, int longestSide) {
    return stage.GetSprites().DecodeRound("picture", data, longestSide) != nullptr;
  };
  const std::string jpeg = Make([](auto* picture, auto* target) { IMG_SaveJPG_RW(picture, target, 0, 90); });
  ASSERT_TRUE(accepts(jpeg, 64));
  EXPECT_FALSE(accepts(jpeg, 63));

  // Puts a long segment in front of the real header, with a small picture's header inside it: exactly where a parser
  // ends up that misreads `marks`.
  const auto hide = [&](const std::string& marks, std::size_t place) {
    std::string comment(0xFFFD, ' ');
    comment.replace(place - 4 - marks.size(), 10, std::string{"\xFF\xC0\0\x11\x08\0\x08\0\x08\x03", 10});
    return jpeg.substr(0, 2) + marks + "\xFF\xFF" + comment + jpeg.substr(2);
  };
  const std::string behindFiller = hide("\xFF\xFF\xE9", 4 + 0xE9FF);
  EXPECT_TRUE(accepts(behindFiller, 64));
  EXPECT_FALSE(accepts(behindFiller, 63));
  EXPECT_FALSE(accepts(hide("\xFF\xD0\xFF\xE9", 4 + 0xFFE9), 63));

  std::string png = Make([](auto* picture, auto* target) { IMG_SavePNG_RW(picture, target, 0); });
  EXPECT_TRUE(accepts(png, 64));
  png.insert(8, std::string{"\0\0\0\x08mINe\0\0\0\x08\0\0\0\x08none", 20});
  EXPECT_FALSE(accepts(png, 63));

  // The graphics card would refuse one that is far wider than high.
  EXPECT_FALSE(accepts(Make([](auto* picture, auto* target) { IMG_SavePNG_RW(picture, target, 0); }, 128), 127));
}

// Each of these small files kept the app busy for minutes, or took gigabytes.
TEST(SpritesTest, RefusesPicturesThatOverworkTheDecoder) {
  TestStage stage;
  const auto accepts = [&](const std::string& data) {
    return stage.GetSprites().DecodeRound("picture", data, 512) != nullptr;
  };
  const auto makeJpeg = [](int count) {
    using namespace std::string_literals;
    std::string scans;
    while (count-- > 0) scans += "\xFF\xDA\0\x08\x01\x01\0\x01\x3F\x10\0\0"s;
    const auto code = [](char table, char symbol) {
      return "\xFF\xC4\0\x14"s + table + '\x01' + std::string(15, '\0') + symbol;
    };
    return "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, '\x10') + "\xFF\xC2\0\x0B\x08\0\x40\0\x40\x01\x01\x11\0"s +
           code('\0', '\0') + code('\x10', '\xE0') + "\xFF\xDA\0\x08\x01\x01\0\0\0\0"s + std::string(8, '\0') + scans +
           "\xFF\xD9";
  };
  EXPECT_TRUE(accepts(makeJpeg(20)));
  EXPECT_FALSE(accepts(makeJpeg(1'000)));
  std::string arithmetic = makeJpeg(20);
  arithmetic[arithmetic.find("\xFF\xC2") + 1] = '\xCA';
  EXPECT_FALSE(accepts(arithmetic));

  // Its end is missing.
  std::string png = Make([](auto* picture, auto* target) { IMG_SavePNG_RW(picture, target, 0); });
  EXPECT_FALSE(accepts(png.substr(0, 33) + std::string{"\0\0\0\x04tIME", 8}));
  // It says that it is a single pixel.
  png.replace(16, 17, std::string{"\0\0\0\x01\0\0\0\x01\x08\x02\0\0\0\x90\x77\x53\xDE", 17});
  EXPECT_FALSE(accepts(png));

  EXPECT_FALSE(accepts("\xFF\xD8\xFF\xC0\x11\x11\x08\x01\x01\x01\x01\x03<svg width='9000' height='9000'></svg>"));
}

TEST(SpritesTest, PicturesFromOutsideAreDrawnAnewWithAllOthers) {
  TestStage stage;
  Atlas& atlas = stage.GetSprites().GetAtlas();
  const auto picture = stage.GetSprites().DecodeRound(
      "picture", Make([](auto* surface, auto* target) { IMG_SavePNG_RW(surface, target, 0); }), 64);
  stage.GetSprites().GetRegion(*picture, 64, 64);
  atlas.Clear();
  stage.GetSprites().GetRegion(*picture, 64, 64);
  EXPECT_EQ(atlas.CountTextures(), 1u);
}

// The colour of a card's picture at a place, counted from its upper left corner.
Color ColorOf(const Picture& card, int x, int y) {
  const SurfacePointer surface = card.Make({240, 370});
  std::uint32_t pixel = 0;
  std::memcpy(&pixel, static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch + x * 4, 4);
  Color color;
  SDL_GetRGBA(pixel, surface->format, &color.r, &color.g, &color.b, &color.a);
  return color;
}

TEST(SpritesTest, PicturesFromOutsideAreCutToACircleAsWideAsThey) {
  const auto alphaOf = [](int width, int x, int y) {
    const std::string photo = Make([](auto* surface, auto* target) { IMG_SavePNG_RW(surface, target, 0); }, width);
    return ColorOf(*Picture::FromPixelsRound(photo, 128), x, y).a;
  };
  EXPECT_EQ(alphaOf(128, 0, 32), 255);
  EXPECT_EQ(alphaOf(128, 0, 0), 0);
  EXPECT_EQ(alphaOf(32, 16, 16), 255);
  EXPECT_EQ(alphaOf(32, 16, 15), 0);
}

TEST(SpritesTest, CardsHaveVariantsWithOtherColoursAndLetters) {
  const PictureFiles files{TestStage::AssetFolder() / "art"};
  // On the stem of the B of a German jack, where the J of an English one is blank.
  const auto colorOf = [&](const std::string& name) { return ColorOf(*files.Read(name), 23, 36); };
  EXPECT_EQ(colorOf("cards/french/diamond_jack"), Color::FromHex("#E07800"));
  EXPECT_EQ(colorOf("cards/french/diamond_jack+two_colors"), Color::FromHex("#D93A36"));
  EXPECT_EQ(colorOf("cards/french/diamond_jack+two_colors+english"), Color::FromHex("#FFFDF7"));
  EXPECT_EQ(files.Read("cards/french/club_jack+dutch"), nullptr);

  TestStage stage;
  Sprites& sprites = stage.GetSprites();
  EXPECT_NE(sprites.Find("cards/french/club_jack"), sprites.Find("cards/french/club_jack+english"));
}

TEST(SpritesTest, PreloadedPicturesAreThereWhenFirstShown) {
  TestStage stage;
  const std::vector<std::string> cards{"cards/french/heart_7", "cards/french/heart_8+english", "no_such_card"};
  const auto preloading = stage.GetSprites().Preload(cards, {240, 370});
  while (!preloading.IsDone()) stage.RunFrame();
  for (const char* card : {"cards/french/heart_7", "cards/french/heart_8+english"}) {
    stage.GetSprites().Request(*stage.GetSprites().Find(card), 240, 370);
  }
  EXPECT_FALSE(stage.GetSprites().MakeRequested());
}

// A card that turns over or shrinks on its way must not hold up the frame.
TEST(SpritesTest, AreShownInAnotherSizeUntilTheRightOneIsMade) {
  TestStage stage;
  stage.GetScreen().SetDrawsEveryFrame(true);
  Sprites& sprites = stage.GetSprites();
  Node& node = stage.GetRoot().AddChild("Card");
  node.SetSize({240, 370});
  node.Add<Image>().SetSprite("cards/french/heart_7");
  Sprite& card = *node.Get<Image>()->GetSprite();
  stage.RunFrame();
  const Region whole = sprites.GetRegion(card, 240, 370);

  node.SetScale({0.1f, 1});
  stage.RunFrame();
  EXPECT_FALSE(stage.GetLoop().HasBackgroundWork());

  EXPECT_EQ(sprites.Request(card, 120, 185).right, whole.right);
  stage.RunFrame();
  EXPECT_EQ(sprites.Request(card, 120, 185).right, whole.right) << "the frame waits for nothing";
  while (stage.GetLoop().HasBackgroundWork()) stage.RunFrame();
  stage.RunFrame();
  EXPECT_LT(sprites.Request(card, 120, 185).right, whole.right);
}

TEST(SpritesTest, AreMadeForANewWindowSizeOnceThatHolds) {
  TestStage stage;
  const Atlas& atlas = stage.GetSprites().GetAtlas();
  const int before = atlas.GetGeneration();
  for (int width = 1900; width > 800; width -= 100) {
    stage.GetScreen().Resize(width, 1080);
    stage.RunFrame();
    EXPECT_FLOAT_EQ(stage.GetRasterScale(stage.GetPixelsPerUnit()), 1) << "the old pictures do";
  }
  EXPECT_EQ(atlas.GetGeneration(), before);
  EXPECT_FLOAT_EQ(stage.GetRoot().GetSize().x, 1920);
  stage.RunFrame();
  EXPECT_EQ(atlas.GetGeneration(), before + 1);
  EXPECT_FLOAT_EQ(stage.GetRasterScale(stage.GetPixelsPerUnit()), 900 / 1920.0f);
  stage.GetScreen().Resize(1920, 1080);
}

TEST(SpritesTest, APageIsPreparedWhenTheLastOneFillsUp) {
  TestStage stage;
  Atlas& atlas = stage.GetSprites().GetAtlas();
  constexpr std::size_t PicturesPerPage = 4;
  const SurfacePointer picture{SDL_CreateRGBSurfaceWithFormat(0, 1000, 1000, 32, SDL_PIXELFORMAT_RGBA32)};
  const auto add = [&](std::size_t pictures) {
    for (std::size_t added = 0; added < pictures; ++added) atlas.Add(*picture);
  };
  add(PicturesPerPage + 1);
  const std::size_t pages = atlas.CountTextures();
  atlas.PreparePage();
  EXPECT_EQ(atlas.CountTextures(), pages) << "there is enough room";
  add((pages - 1) * PicturesPerPage - 1);
  EXPECT_EQ(atlas.CountTextures(), pages);
  atlas.PreparePage();
  EXPECT_EQ(atlas.CountTextures(), pages + 1);
  add(1);
  EXPECT_EQ(atlas.CountTextures(), pages + 1);
}

TEST(SpritesTest, SizesNoLongerShownGiveTheirRoomBack) {
  TestStage stage;
  stage.GetScreen().SetDrawsEveryFrame(true);
  Node& node = stage.GetRoot().AddChild("Picture");
  node.Add<Image>().SetSprite("icons/timer_ring");
  std::size_t most = 0;
  for (int frame = 0; frame < 60; ++frame) {
    node.SetSize({1100, 100.0f + static_cast<float>(frame)});
    stage.RunFrame();
    most = std::max(most, stage.GetSprites().GetAtlas().CountTextures());
  }
  EXPECT_LT(most, 30u);
}

}  // namespace
}  // namespace engine
