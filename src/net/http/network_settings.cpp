#include "net/http/network_settings.h"

#include "core/log.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

const NetworkSettings& NetworkSettings::get() {
    static const NetworkSettings settings = [] {
        NetworkSettings read;
        runGuarded("network.json", [&] { read = XJsonUtility::FromJson<NetworkSettings>(DataFiles::loadRawString("network.json").value_or("{}"), "network.json"); });
        return read;
    }();
    return settings;
}
