#include "shared/design/player_regions.h"

namespace shared {

using Regions = std::vector<std::string>;

const Regions& PlayerRegions::Common() {
  static const Regions regions{"NA"};
  return regions;
}

const Regions& PlayerRegions::Germany() {
  static const Regions regions{"OG", "BW", "BY", "BE", "BB", "HB", "HH", "HE", "MV",
                               "NI", "NW", "RP", "SL", "SN", "ST", "SH", "TH"};
  return regions;
}

const Regions& PlayerRegions::France() {
  static const Regions regions{"ARA", "BFC", "BZH", "CVL", "COR", "GES", "HDF",
                               "IDF", "NOR", "NAQ", "OCC", "PDL", "PAC", "ROM"};
  return regions;
}

const Regions& PlayerRegions::Usa() {
  static const Regions regions;
  return regions;
}

const Regions& PlayerRegions::Countries() {
  static const Regions regions{"AUT", "AUS", "BEL", "BGR", "BRA", "CAN", "CHE", "CYP", "CZE", "DEU", "DNK", "EST",
                               "ESP", "FIN", "FRA", "GRC", "HRV", "HUN", "IRL", "ISL", "ITA", "LTU", "LUX", "LVA",
                               "MLT", "NLD", "NOR", "POL", "PRT", "ROU", "SWE", "SVN", "SVK", "TUR", "GBR", "USA"};
  return regions;
}

const Regions& PlayerRegions::AllRegions() {
  static const Regions regions = [] {
    Regions all;
    for (const Regions* part : {&Common(), &Germany(), &France(), &Countries()})
      all.insert(all.end(), part->begin(), part->end());
    return all;
  }();
  return regions;
}

}  // namespace shared
