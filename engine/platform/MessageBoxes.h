#pragma once
// Plain boxes of the desktop, one after the other. A process of its own shows them: the game goes on behind a box and
// can be ended, and the box holds none of its files and ports. When the game is gone, so are its boxes.

#include <string>
#include <vector>

namespace ravo {

/// First in a program's main; without it the program's boxes are only logged. True: this process was started to show
/// boxes, has done so, and main should end.
bool serveMessageBoxes(int count, char** arguments);

class MessageBoxes {
public:
    MessageBoxes();
    /// For tests: a program that gets each text as one packet on its standard input.
    explicit MessageBoxes(std::vector<std::string> server) : _server(std::move(server)) {}
    ~MessageBoxes();
    MessageBoxes(const MessageBoxes&) = delete;
    void show(const std::string& text);

private:
    bool send(const std::string& text) const;
    std::vector<std::string> _server;  ///< empty: nobody shows them
    int _line = -1;                    ///< to the process that shows them
};

}
