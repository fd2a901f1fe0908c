import type { ColumnType } from 'kysely'

/** SQLite has no booleans. */
export type Flag = ColumnType<0 | 1, boolean, boolean>
