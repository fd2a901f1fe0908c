/** A tag to choose from. Both are its path. */
export interface TagSuggestion {
  key: string
  text: string
}

let source: (() => TagSuggestion[] | undefined) | undefined

/** The note editor names the user's tags here. The last one to speak holds for the whole page. */
export function setTagSuggestionSource(next: () => TagSuggestion[] | undefined) {
  source = next
}

export function getTagSuggestions(): TagSuggestion[] {
  try {
    return source?.() ?? []
  } catch {
    return []
  }
}
