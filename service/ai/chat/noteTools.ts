import type { Database } from '../../database/openDatabase.ts'
import { readNotes } from '../../notes/readNotes.ts'
import { searchNotes } from '../../notes/searchNotes.ts'
import type { ChatTool } from './ChatTool.ts'

/** How much of a note a search shows, and how much a model may read at once. */
const [excerptLength, readLength] = [300, 20_000]

/** Models may look into the user's notes, and change nothing. */
export const noteTools = (database: Database, ownerId: string): ChatTool[] => [
  {
    name: 'search_notes',
    description:
      "Finds the user's notes that hold all given words. Answers their ids, titles and beginnings.",
    parameters: {
      type: 'object',
      properties: { query: { type: 'string', description: 'One or a few words' } },
      required: ['query'],
    },
    async run({ query }) {
      const { items } = await searchNotes(database, ownerId, { query: String(query ?? ''), limit: 10 })
      return {
        notes: items.map(({ id, title, content, updatedAt }) => ({
          id,
          title,
          updatedAt,
          content: content.slice(0, excerptLength),
        })),
      }
    },
  },
  {
    name: 'read_note',
    description: "Reads one of the user's notes as Markdown.",
    parameters: { type: 'object', properties: { id: { type: 'string' } }, required: ['id'] },
    async run({ id }) {
      const [note] = await readNotes(database, ownerId, [String(id)])
      if (!note || note.trashed) return { error: 'This note does not exist.' }
      return { title: note.title, updatedAt: note.updatedAt, content: note.content.slice(0, readLength) }
    },
  },
]
