/** Folds letter case in every script, and what some systems send as two characters, such as "ä". */
export const searchable = (text: string) => text.normalize().toUpperCase()

/** Whether a search for the text finds the name. A blank one finds all. */
export const matchesSearch = (name: string, text: string) =>
  searchable(name).includes(searchable(text.trim()))
