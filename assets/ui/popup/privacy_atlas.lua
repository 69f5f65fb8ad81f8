sprite("privacy_charter", 600, 660, "charter")
sprite("privacy_seal", 120, 160, "seal")
sprite("privacy_quill", 124, 204, "quill")
