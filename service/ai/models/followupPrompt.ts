/** Asks a model for the next questions. The demo model knows it too. */
export const followupPrompt =
  'Suggest three short questions that the user could ask next, in the language of the conversation. One line each, without numbers, quotes or anything else.'
