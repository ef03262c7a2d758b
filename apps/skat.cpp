#include "games/skat/skat_game.h"
#include "play.h"

int main(int count, char** arguments) {
  return Play(skat::SkatGame(), count, arguments);
}
