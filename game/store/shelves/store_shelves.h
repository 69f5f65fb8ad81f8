#pragma once

#include <string>
#include <string_view>

#include "game/store/buy_button.h"

// The list of a store: ribbons, and shelves of three cells each.
class StoreShelves : public Component {
public:
    enum Kind { Goods, PetGoods, CardChest, EquipChest };  // of cell, which each class of them names

    Object& addTitle(std::string_view sprite, std::string text);  // the next cell begins a new shelf
    template <class Cell>
    Cell& addCell() {
        return placeCell(Cell::kind).template getOrAdd<Cell>();
    }
    Object& content() const { return *rows; }
    void clear();

    void scrollTo(const Object& title);

private:
    Object& placeCell(Kind kind);

    Field<Object> rows{this, "content"};
    Setting<Ref<Template>> titleView{this, "titleView"};
    Setting<Ref<Template>> shelfView{this, "shelfView"};
    Setting<Ref<Template>> cellViews[4]{
        {this, "goodsView"}, {this, "petGoodsView"}, {this, "cardChestView"}, {this, "equipChestView"}};
    Ref<Object> shelf;
    int cellsOnShelf = 0;
};

// The card of a product that costs money: its picture, its corner flag and its price.
class ProductCell : public Component {
public:
    Field<BuyButton> buyButton{this, "buyButton"};

protected:
    void show(const Shared<Product>& product, std::string_view imageName);

private:
    Field<Image> productImage{this, "productImage"};
    Field<Image> discountImage{this, "discountImage"};
    Field<Text> flagLabel{this, "flagLabel"};
};

// Coins, spins or gems.
class StoreCellController : public ProductCell {
public:
    static constexpr auto kind = StoreShelves::Goods;
    void setProductData(const Shared<Product>& product, std::string_view imageName, int couponPercent = 0);

private:
    Field<Image> card{this, "card"};
    Field<Text> titleLabel{this, "titleLabel"};
    Field<Text> discountLabel{this, "discountLabel"};
    Field<Object> struckLine{this, "struckLine"};
    Field<Object> couponNode{this, "couponNode"};
    Field<Text> couponLabel{this, "couponLabel"};
};

// Pet food, pet XP or both.
class StorePetCellController : public ProductCell {
public:
    static constexpr auto kind = StoreShelves::PetGoods;
    void setProductData(const Shared<Product>& product, std::string_view imageName);

private:
    Field<Text> foodLabel{this, "foodLabel"};
    Field<Text> expLabel{this, "expLabel"};
    Field<Object> discountNode{this, "discountNode"};
    Field<Text> discountLabel{this, "discountLabel"};
};
