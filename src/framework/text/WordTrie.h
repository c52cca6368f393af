// A list of words, found at a place of a text in one walk however many there are. Letter case counts.
#pragma once

#include <map>
#include <memory>
#include <string_view>

namespace kelvrax {

class WordTrie {
public:
    void Add(std::u32string_view word) {
        Node* node = &root_;
        for (const char32_t letter : word) {
            auto& next = node->children[letter];
            if (!next) next = std::make_unique<Node>();
            node = next.get();
        }
        node->isEnd = !word.empty();
    }

    // Calls `found` with the length of each word that the text begins with, the shortest first.
    template <class F>
    void Match(std::u32string_view text, F found) const {
        const Node* node = &root_;
        for (std::size_t i = 0; i < text.size(); ++i) {
            const auto next = node->children.find(text[i]);
            if (next == node->children.end()) return;
            node = next->second.get();
            if (node->isEnd) found(i + 1);
        }
    }

private:
    struct Node {
        std::map<char32_t, std::unique_ptr<Node>> children;
        bool isEnd = false;
    };
    Node root_;
};

}  // namespace kelvrax
