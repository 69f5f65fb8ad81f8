-- The beam that carries the store's roof, and the player's balances on it.
sprite("store_beam", 64, 216, function()
    return ('<rect x="-4" y="-4" width="72" height="218" fill="%s" stroke="%s" stroke-width="4"/><path d="M0 206 H64" stroke="%s" stroke-width="6"/>')
        :format(fade(dark(wood, .5), dark(wood, .3), light(wood, .1)), dark(wood, .66), gold)
end, {density = 1})
sprite("store_balance", 96, 50, "counter", {}, {border = 24})
