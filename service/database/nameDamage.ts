/** SQLite's codes for a file with wrong pages, and for one that is no database. */
const damages = [11, 26]

/** Opens or reads the database of a data folder. If it is damaged, the error says what helps. */
export function nameDamage<Result>(dataFolder: string, read: () => Result): Result {
  try {
    return read()
  } catch (error) {
    if (!(error instanceof Error && 'errcode' in error && damages.includes(Number(error.errcode))))
      throw error
    const help = 'Restore the whole folder from a backup, as docs/server.md says: its files belong together.'
    throw new Error(`The database in ${dataFolder} is damaged. ${help}`, { cause: error })
  }
}
