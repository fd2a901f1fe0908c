import { useLocation } from 'react-router'
import type { SearchedWords } from '../editor/surface/caret/placeCaret.ts'

/** The search that led to the page of a note, which the history keeps with that page. */
export function useSearchedWords(noteId: string): SearchedWords | undefined {
  const { search, state } = useLocation()
  return new URLSearchParams(search).get('id') === noteId ? state?.searched : undefined
}
