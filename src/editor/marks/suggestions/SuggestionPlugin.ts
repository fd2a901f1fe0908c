import { createPlatePlugin } from 'platejs/react'

interface SuggestionOptions {
  /** The author of new suggestions. */
  currentUserId: string
  /** Whether edits are suggestions. */
  isSuggesting: boolean
  /** The suggestion whose card is open. */
  activeId: string | null
  /** The suggestion under the pointer. */
  hoverId: string | null
}

/** The author of a suggestion by nobody who is signed in. */
export const suggestionUserId = (id: string) => id.trim() || 'quenzo-ai'

const options: SuggestionOptions = {
  currentUserId: suggestionUserId(''),
  isSuggesting: false,
  activeId: null,
  hoverId: null,
}

export const SuggestionPlugin = createPlatePlugin({ key: 'suggestion', options })
