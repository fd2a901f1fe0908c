import { useQuery } from '@tanstack/react-query'
import type { NoteListPage } from '../../contracts/note.ts'
import { useApi } from '../api.tsx'
import { type NoteListQuery, withListDefaults } from './noteListQuery.ts'

const itemsOf = ({ items }: NoteListPage) => items

/** The first notes of a list. */
export const useNoteList = (query: NoteListQuery = {}) =>
  useQuery(useApi().note.list.queryOptions(withListDefaults(query), { select: itemsOf }))
