// What players call the store channels.
#pragma once

#include <map>
#include <string>

namespace kelvrax::ChannelData {

// Maps a channel's type to the name shown for it, with text as the key because not every type is a
// number, and GetLabel does the lookup.
inline const std::map<std::string, std::string> ChannelMap{{"9", "UC九游"},
                                                           {"15", "小米"},
                                                           {"17", "vivo"},
                                                           {"23", "oppo"},
                                                           {"24", "华为"},
                                                           {"27", "4399"},
                                                           {"YINGYONGBAO", "应用宝"},
                                                           {"1319", "233乐园"},
                                                           {"2376", "荣耀Honor"},
                                                           {"50197", "官方"},
                                                           {"50198", "好游"},
                                                           {"50199", "taptap"},
                                                           {"28871", "抖音全官服"}};

// A type without an entry is its own label: 9999 comes back as 9999. That result refers to the
// argument itself, so a caller that passes a temporary must copy it within the same expression, as
// QuickEventHandle::Channel does by returning a string.
inline const std::string& GetLabel(const std::string& channelType) {
    const auto label = ChannelMap.find(channelType);
    return label == ChannelMap.end() ? channelType : label->second;
}

}  // namespace kelvrax::ChannelData
