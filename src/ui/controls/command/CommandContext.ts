import { createContext } from 'react'

/** What a `Command` shares with its parts. */
export const CommandContext = createContext({
  search: '',
  setSearch: (_search: string) => {},
  shouldFilter: false,
  /** The value of the item that Enter chooses; empty while none is in sight. */
  highlighted: '',
  highlight: (_value: string) => {},
  /** An item has come or gone. */
  countChange: () => {},
  listId: '',
})

/** An id holds no spaces, but a value may be any text. */
export const optionId = (listId: string, value: string) => `${listId}-${encodeURIComponent(value)}`
