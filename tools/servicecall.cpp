// Signs in as a guest, calls a function of the service, and prints a document whenever it changes:
//   servicecall skat BuyPack '{"PackId":"pack_welcome_gift"}' --watch Inventory
// The function can be left out. Every run is the same player, unless --player NAME is given. --data FOLDER is the
// folder of the service. If the service goes away, the program waits for it.

#include <boost/json/serialize.hpp>
#include <iostream>

#include "service/service.h"
#include "service/test_app.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/wire/device_id_helper.h"

namespace {

constexpr const char* Usage =
    "servicecall GAME [FUNCTION [JSON]] [--watch COLLECTION] [--player NAME] [--data FOLDER]\n";

struct Options {
  std::vector<std::string> words;
  std::string watched;
  std::string player = "servicecall";
  std::string folder = shared::DefaultServiceFolder();
};

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string word = arguments[i];
    std::string* value = word == "--watch"    ? &options.watched
                         : word == "--player" ? &options.player
                         : word == "--data"   ? &options.folder
                                              : nullptr;
    if (!value) {
      options.words.push_back(word);
    } else if (++i < count) {
      *value = arguments[i];
    }
  }
  if (options.words.empty() || options.words.size() > 3) throw base::Error("Which game?");
  return options;
}

shared::ServiceInfo FindService(const std::string& folder) {
  const auto info = shared::ReadServiceInfo(folder);
  if (!info) throw base::Error("No service has run in " + folder + " yet; start one with cardservice");
  return *info;
}

service::TestApp SignIn(service::AppNetwork& network, const Options& options) {
  const auto game = base::ValueOf<shared::GameId>(options.words[0]);
  if (!game) throw base::Error("There is no game " + options.words[0]);
  const shared::ServiceInfo info = FindService(options.folder);
  service::TestApp app(network, shared::GameAddress(info, shared::ShortIdOf(*game)));
  const auto token = app.Call<shared::MetaGameRequests::GetGuestToken>(
      {options.player, shared::DeviceIdHelper::HashDeviceId(options.player, info.GuestSalt)});
  app.session = app.Account(shared::AccountRoutes::SignInWithCustomToken, token.GuestToken);
  app.Call<shared::MetaGameRequests::Login>({});
  return app;
}

// Until the connection ends.
void Watch(service::AppNetwork& network, const Options& options, std::string& last) {
  const service::TestApp app = SignIn(network, options);
  service::DocumentTalk talk(network, app.address, app.session.IdToken);
  talk.Send({.Id = 1, .Operation = shared::DocumentOperation::Listen, .Path = app.Own(options.watched.c_str())});
  for (;;) {
    const shared::DocumentAnswer answer = talk.Next(std::chrono::hours{1});
    if (!answer.Error.empty()) throw base::Error(answer.Error);
    const auto& fields = answer.Documents.at(0).Fields;
    const std::string text = fields ? boost::json::serialize(*fields) : "There is no such document";
    if (text != std::exchange(last, text)) std::cout << text << std::endl;
  }
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const Options options = ReadOptions(count, arguments);
    service::AppNetwork network;
    if (options.words.size() > 1) {
      service::TestApp app = SignIn(network, options);
      const auto reply = app.PostJson(options.words[1], options.words.size() > 2 ? options.words[2] : "{}");
      std::cout << base::NameOf(reply.ErrorCode) << ' ' << reply.ErrorText << reply.Payload.value_or("") << std::endl;
    }
    for (std::string last; !options.watched.empty();) {
      try {
        Watch(network, options, last);
      } catch (const service::ConnectionLost&) {
        std::cerr << "Waiting for the service" << std::endl;
        std::this_thread::sleep_for(std::chrono::seconds{1});
      }
    }
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n' << Usage;
    return 1;
  }
}
