// Throws random bytes at everything that decodes what a peer sent. Each decoder must return a value or throw an error:
//   fuzz_decoders -max_total_time=300 FOLDER-OF-FINDS
// Configure with -DCMAKE_CXX_FLAGS=-fsanitize=fuzzer-no-link to instrument the decoders too: it then gets much further.
#include <algorithm>
#include <cstdint>
#include <span>

#include "base/error.h"
#include "rules/core_game.h"
#include "rules/maumau/client_model.h"
#include "rules/romme/messages.h"
#include "rules/skat/messages.h"
#include "rules/step_changes.h"
#include "rules/tarot/messages.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size < 2) return 0;
  const std::span<const std::uint8_t> bytes{data + 1, size - 1};
  const std::string_view text = base::AsText(bytes);
  try {
    switch (data[0] % 11) {
      case 0:
        skat::SkatGameServerMessageUtils::GetGameServerMessage(bytes);
        break;
      case 1:
        // The same decoder, with valid compression, which random bytes hardly ever have.
        skat::SkatGameServerMessageUtils::GetGameServerMessage(rules::CompressionHelper::CompressBytes(bytes));
        break;
      case 2:
        rules::ReadChanges(base::FromJson<rules::CoreGameStep>(text));
        break;
      case 3:
        base::FromJson<rules::CoreGamePlayerMessage>(text);
        break;
      case 4: {
        // A text and patches for it.
        const std::size_t middle = std::min(text.find('\x01'), text.size());
        base::ApplyTextPatches(text.substr(0, middle), text.substr(std::min(middle + 1, text.size())));
        break;
      }
      case 5:
        rules::DecodeAction(bytes);
        break;
      case 6:
        base::FromJson<rules::GameServerMessage>(text, romme::RommeJson());
        break;
      case 7:
        base::FromJson<rules::ClientMessage>(text, romme::RommeJson());
        break;
      case 8:
        base::FromJson<maumau::MauMauClientDataModel>(text);
        break;
      case 9:
        base::FromJson<rules::GameServerMessage>(text, tarot::TarotJson());
        break;
      case 10:
        base::FromJson<rules::ClientMessage>(text, tarot::TarotJson());
        break;
    }
  } catch (const base::Error&) {
  }
  return 0;
}
