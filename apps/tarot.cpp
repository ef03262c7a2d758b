#include "games/tarot/tarot_game.h"
#include "play.h"

int main(int count, char** arguments) {
  return Play(tarot::TarotGame(), count, arguments);
}
