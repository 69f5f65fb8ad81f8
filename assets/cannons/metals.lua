-- What the cannon of each level is cast of, and its fittings.
local metals = {}
for level, colour in ipairs{"#9AA3B5", "#2B2F4A", "#C0793C", "#F6EFD9", "#3FA86B", "#2E9BF5", "#7A5BE0", "#E0508F", "#F2474B",
                            "#FF8A1F", gold, "#27D3C3", "#FF4FD8"} do
    metals[level] = {body = colour, trim = level >= 9 and gold or level >= 5 and "#DCE5F2" or "#C9A066"}
end
return metals
