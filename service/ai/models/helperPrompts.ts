// Requests whose answers only have one form. The demo model knows them too.

export const tagPrompt =
  'Suggest up to 8 tags for the note below, one in each line, without anything else. A tag is one or two words; "/" leads to a more special one. Prefer these tags of the user where they fit:'

export const emojiPrompt =
  'Suggest 8 emoji that stand for the following tag, separated by blanks, without anything else:'
