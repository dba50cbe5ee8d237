// Makes the tree that a template describes, at once or a little each frame. The tree is inactive: nobody notices.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"
#include "engine/object/Object.h"

class TemplateMaker {
  public:
    // The document must stay until the tree is done.
    explicit TemplateMaker(const Json& document, Object* parent = nullptr);

    // Each step makes an object or fills the fields of a component. False once nothing is left.
    bool Make(int steps);
    Object& MakeAll();

    const std::vector<std::string>& Faults() const { return faults; }
    void ReportFaults(std::string_view source) const;

  private:
    struct Node {
        const Json* json;
        Object* parent;
    };
    struct Fields {
        Component* component;
        const Json* json;
    };

    void MakeObject(Node node);
    void AddComponent(Object& object, const Json& component);
    void Fill(const Fields& fields);
    template <class T>
    T ReadMember(const Json& node, const char* name, T value);

    Object* root = nullptr;
    std::vector<Node> nodes;     // still to be made, the next one last
    std::vector<Fields> fields;  // filled when all objects are there, so that references find their targets
    std::size_t filled = 0;
    std::vector<std::string> faults;
};
