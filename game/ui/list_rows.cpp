/*
 * Creates one row under its list and gives its buttons the click sound.
 */
#include "game/ui/list_rows.h"

#include "game/ui/ui_manager.h"

Object& addRow(const Ref<Template>& view, Object& list) {
    Object& row = view ? view->instantiate(&list) : Object::create("missingRow", &list);
    UIManager::AddButtonClickSound(row);
    return row;
}
