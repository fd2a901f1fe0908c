import type { DatabaseSync } from 'node:sqlite'
import { withoutHiddenText } from '../../src/contracts/notes/hiddenText.ts'
import { countWords } from '../../src/contracts/notes/noteExcerpt.ts'
import { hasLink, hasTodo } from '../../src/contracts/notes/noteTraits.ts'
import { searchable } from '../../src/contracts/searchable.ts'

/** The editor stores `snake_case` as `snake\_case`, which nobody would search for. Code needs its backslashes. */
function searchText(title: string, content: string) {
  const text = `${title}\n${content}`
  const shown = text.replace(escapedMark, '$1')
  return searchable(shown === text ? text : `${text}\n${shown}`)
}

const escapedMark = /\\([!-/:-@[-`{-~])/g

/** Makes the rules for a note's text available to SQL, so that migrations can apply them to stored notes. */
export function addNoteFunctions(database: DatabaseSync) {
  const options = { deterministic: true }
  database.function('hasLink', options, (content) => Number(hasLink(String(content))))
  database.function('hasTodo', options, (content) => Number(hasTodo(String(content))))
  database.function('countWords', options, (content) => countWords(String(content)))
  // SQLite's own LIKE knows only the letters A to Z.
  database.function('foldCase', options, (text) => searchable(String(text)))
  database.function('searchText', options, (title, content) =>
    searchText(String(title ?? ''), String(content)),
  )
  database.function('withoutHiddenText', options, (content) => withoutHiddenText(String(content)))
}
