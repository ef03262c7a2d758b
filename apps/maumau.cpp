#include "games/maumau/maumau_game.h"
#include "play.h"

int main(int count, char** arguments) {
  return Play(maumau::MauMauGame(), count, arguments);
}
