sprite("privacy_charter", 600, 660, "charter", {}, {density = 1.5})
sprite("privacy_seal", 120, 160, "seal")
sprite("privacy_quill", 124, 204, "quill")
