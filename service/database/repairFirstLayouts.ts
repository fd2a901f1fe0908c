import type { DatabaseSync } from 'node:sqlite'
import { migrations, stepsDone } from './migrations.ts'

/** Every version with more steps has run the repair. */
const mostSteps = 13

/**
 * Migrations 1 and 3 were rewritten after release. Updates databases from before that to the present schema. Run it
 * before `migrate`.
 */
export function repairFirstLayouts(database: DatabaseSync) {
  // A later step may rename what the repair looks for.
  if (stepsDone(database) > mostSteps) return
  const lacks = (table: string, column: string) => {
    const columns = database.prepare('SELECT name FROM pragma_table_xinfo(?)').all(table)
    return columns.length > 0 && columns.every(({ name }) => name !== column)
  }
  if (lacks('note', 'shelf')) {
    // Notes could not be created yet, so these tables are empty.
    const [first = ''] = migrations
    const create = first.replace(/CREATE (TABLE|INDEX)/g, 'CREATE $1 IF NOT EXISTS')
    const tables = ['noteVersion', 'noteTag', 'noteReference', 'note']
    database.exec(`BEGIN; ${tables.map((table) => `DROP TABLE ${table};`).join(' ')} ${create}; COMMIT`)
  }
  if (lacks('note', 'pinnedAt')) {
    database.exec(`
      BEGIN;
      DROP INDEX noteByCreation;
      DROP INDEX noteByUpdate;
      ALTER TABLE note RENAME COLUMN pinChangedAt TO pinnedAt;
      ALTER TABLE note ADD COLUMN unpinnedAt INTEGER NOT NULL DEFAULT 0;
      ${migrations[0]?.match(/CREATE INDEX noteBy(?:Creation|Update)[^;]*;/g)?.join('\n')}
      COMMIT
    `)
  }
  if (lacks('noteIndex', 'words')) {
    database.exec(`
      BEGIN;
      ALTER TABLE noteIndex ADD COLUMN words INTEGER NOT NULL DEFAULT 0;
      UPDATE noteIndex SET words = (SELECT countWords(content) FROM note WHERE id = noteId);
      COMMIT
    `)
  }
}
