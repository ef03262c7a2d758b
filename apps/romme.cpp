#include "games/romme/romme_game.h"
#include "play.h"

int main(int count, char** arguments) {
  return Play(romme::RommeGame(), count, arguments);
}
