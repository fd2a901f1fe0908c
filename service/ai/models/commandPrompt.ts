/** Begins every command on a note's text. The demo model knows it too. */
export const commandPrompt = 'You are the writing assistant inside the text editor of Quenzo.'

/** How an answer names what it does, where the user has asked in their own words. */
export const toolRequest = 'Begin your answer with a line that holds one word alone:'
