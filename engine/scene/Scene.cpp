/*
 * Gives each scene a layer child that takes over the sizes set on the scene while it lives.
 */
#include "engine/scene/Scene.h"

#include "engine/App.h"
#include "engine/render/View.h"

namespace ravo {

Scene::Scene(std::string_view name) : _layer(addChild(Node::create(), kLayerOrder)) {
    setName(name);
    setSize(app().view().size());
}

void Scene::setSize(Size size) {
    Node::setSize(size);
    if (_layer) _layer->setSize(size);
}

}
