#include "engine/drawing/sprites.h"

#include <SDL_image.h>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>

#include "engine/test_stage.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

// A picture of 64 x 64 pixels.
template <class Save>
std::string Make(Save save) {
  const SurfacePointer surface{SDL_CreateRGBSurfaceWithFormat(0, 64, 64, 24, SDL_PIXELFORMAT_RGB24)};
  std::string data(std::size_t{1} << 16, '\0');
  SDL_RWops* const target = SDL_RWFromMem(data.data(), static_cast<int>(data.size()));
  save(surface.get(), target);
  data.resize(static_cast<std::size_t>(SDL_RWtell(target)));
  SDL_RWclose(target);
  return data;
}

// What a picture would unpack to has to be known before, whatever its sender writes in front of the true size.
TEST(SpritesTest, RefusesPicturesThatHideTheirSize) {
  TestStage stage;
  const auto accepts = [&](const std::string& data, int maxPixels) {
    return stage.GetSprites().DecodeRound("picture", data, maxPixels) != nullptr;
  };
  const std::string jpeg = Make([](auto* picture, auto* target) { IMG_SaveJPG_RW(picture, target, 0, 90); });
  ASSERT_TRUE(accepts(jpeg, 64 * 64));
  EXPECT_FALSE(accepts(jpeg, 64 * 63));

  // A long comment with the head of a small picture, where a reader ends up that misses the marks before it.
  const auto hide = [&](const std::string& marks, std::size_t place) {
    std::string comment(0xFFFD, ' ');
    comment.replace(place - 4 - marks.size(), 10, std::string{"\xFF\xC0\0\x11\x08\0\x08\0\x08\x03", 10});
    return jpeg.substr(0, 2) + marks + "\xFF\xFF" + comment + jpeg.substr(2);
  };
  const std::string behindFiller = hide("\xFF\xFF\xE9", 4 + 0xE9FF);
  EXPECT_TRUE(accepts(behindFiller, 64 * 64));
  EXPECT_FALSE(accepts(behindFiller, 64 * 63));
  EXPECT_FALSE(accepts(hide("\xFF\xD0\xFF\xE9", 4 + 0xFFE9), 64 * 63));

  std::string png = Make([](auto* picture, auto* target) { IMG_SavePNG_RW(picture, target, 0); });
  EXPECT_TRUE(accepts(png, 64 * 64));
  png.insert(8, std::string{"\0\0\0\x08mINe\0\0\0\x08\0\0\0\x08none", 20});
  EXPECT_FALSE(accepts(png, 64 * 63));
}

TEST(SpritesTest, PicturesFromOutsideAreDrawnAnewWithAllOthers) {
  TestStage stage;
  Atlas& atlas = stage.GetSprites().GetAtlas();
  const auto picture = stage.GetSprites().DecodeRound(
      "picture", Make([](auto* surface, auto* target) { IMG_SavePNG_RW(surface, target, 0); }), 64 * 64);
  stage.GetSprites().GetRegion(*picture, 64, 64);
  atlas.Clear();
  stage.GetSprites().GetRegion(*picture, 64, 64);
  EXPECT_EQ(atlas.CountTextures(), 1u);
}

TEST(SpritesTest, CardsHaveVariantsWithOtherColoursAndLetters) {
  TestStage stage;
  Sprites& sprites = stage.GetSprites();
  const auto show = [&](const char* card, float x) {
    Node& node = stage.GetRoot().AddChild(card);
    node.SetSize({240, 370});
    node.SetAnchoredPosition({x, 0});
    node.Add<Image>().SetSprite(card);
  };
  show("cards/french/diamond_jack", -250);
  show("cards/french/diamond_jack+two_colors", 0);
  show("cards/french/diamond_jack+two_colors+english", 250);
  stage.RunFrame();
  stage.GetScreen().SavePng("build/variants.png");
  const SurfacePointer picture{IMG_Load("build/variants.png")};
  std::filesystem::remove("build/variants.png");
  // On the upright stroke of the B, where a J has none.
  const auto colorAt = [&](int cardX) {
    std::uint8_t pixel[4];
    const int x = 960 + cardX - 120 + 23;
    const int y = 540 - 185 + 36;
    std::memcpy(pixel, static_cast<std::uint8_t*>(picture->pixels) + y * picture->pitch + x * 4, 4);
    return Color{pixel[0], pixel[1], pixel[2], 255};
  };
  EXPECT_EQ(colorAt(-250), Color::FromHex("#E07800"));
  EXPECT_EQ(colorAt(0), Color::FromHex("#D93A36"));
  EXPECT_EQ(colorAt(250), Color::FromHex("#FFFDF7"));
  EXPECT_EQ(sprites.Find("cards/french/diamond_jack+dutch"), nullptr);
}

TEST(SpritesTest, AreMadeForANewWindowSizeOnceThatHolds) {
  TestStage stage;
  const Atlas& atlas = stage.GetSprites().GetAtlas();
  const int before = atlas.GetGeneration();
  for (int width = 1900; width > 1800; width -= 10) {
    stage.GetScreen().Resize(width, 1080);
    stage.RunFrame();
  }
  EXPECT_EQ(atlas.GetGeneration(), before);
  EXPECT_FLOAT_EQ(stage.GetRoot().GetSize().x, 1920);
  stage.RunFrame();
  EXPECT_EQ(atlas.GetGeneration(), before + 1);
  EXPECT_FLOAT_EQ(stage.GetRasterScale(stage.GetPixelsPerUnit()), 1810 / 1920.0f);
  stage.GetScreen().Resize(1920, 1080);
}

TEST(SpritesTest, SizesNoLongerShownGiveTheirRoomBack) {
  TestStage stage;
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
