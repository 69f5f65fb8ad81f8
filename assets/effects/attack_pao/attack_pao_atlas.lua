sprite("attack_carriage", 240, 300, "cannonrear")
sprite("attack_barrel", 240, 300, "cannonrear", {barrel = true})
