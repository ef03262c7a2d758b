// Throws random bytes at everything that reads what a peer sent. Whatever they are, the answer is a value or an error:
//   fuzz_decoders -max_total_time=300 FOLDER-OF-FINDS
// Configured with -DCMAKE_CXX_FLAGS=-fsanitize=fuzzer-no-link it sees its way through the decoders and gets much
// further.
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
        // The same behind the compression, which random bytes hardly pass.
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
