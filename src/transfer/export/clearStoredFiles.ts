/** In the origin private file system: browsers have discarded large archives kept in memory. */
export const folderName = 'exports'

/** Deletes all files, on sign-out. A module of its own: the first screen loads it. */
export async function clearStoredFiles() {
  const root = await navigator.storage?.getDirectory?.().catch(() => undefined)
  await root?.removeEntry(folderName, { recursive: true }).catch(() => {})
}
