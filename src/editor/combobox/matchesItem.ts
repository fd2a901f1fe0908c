import type { ComboboxItem } from './ComboboxContext.ts'
import { matchesWords } from './matchesWords.ts'

/** An item is found by its value, its label, its keywords and the name of its group. */
export const matchesItem = ({ value, label, group, keywords = [] }: ComboboxItem, search: string): boolean =>
  [value, ...keywords, group, label].some((text) => text && matchesWords(text, search))
