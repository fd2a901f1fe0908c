import { type ArchiveFile, folderOf, nameOf, withoutEnding } from '../archive/ArchiveFile.ts'
import type { Links, Place } from './convertMarkup.ts'

/** Names are the same in any letter case: many systems export them in another one than links have. */
const fold = (path: string) => path.normalize().toLowerCase()

function resolvePath(folder: string, path: string): string {
  const names = path.startsWith('/') || folder === '' ? [] : folder.split('/')
  for (const name of path.replaceAll('\\', '/').split('/')) {
    if (name === '..') names.pop()
    else if (name !== '' && name !== '.') names.push(name)
  }
  return names.join('/')
}

export type Target = { note: ArchiveFile } | { file: ArchiveFile }

/** Finds what the links of an archive mean. */
export class ArchiveLinks {
  readonly #byPath = new Map<string, Target>()
  readonly #byName = new Map<string, Target>()

  constructor(notes: readonly ArchiveFile[], files: readonly ArchiveFile[]) {
    const targets = [...notes.map((note) => ({ note })), ...files.map((file) => ({ file }))]
    const pathOf = (target: Target) => ('note' in target ? target.note : target.file).path
    const depth = (target: Target) => pathOf(target).split('/').length
    // Of two files with one name, a link means the one nearer to the top.
    for (const target of targets.sort((a, b) => depth(a) - depth(b))) {
      const path = fold(pathOf(target))
      this.#byPath.set(path, target)
      // Links to a table mean the shorter of its two exports.
      if ('note' in target) this.#byPath.set(path.replace(/_all\.csv$/, '.csv'), target)
      const names = [path, nameOf(path)]
      if ('note' in target) names.push(withoutEnding(path), withoutEnding(nameOf(path)))
      for (const name of names) if (!this.#byName.has(name)) this.#byName.set(name, target)
    }
  }

  /** The links of one note. `place` says where a target lies now. */
  of(note: ArchiveFile, place: (target: Target) => Place | undefined): Links {
    const found = (target: Target | undefined) => target && place(target)
    return {
      byPath: (path) => found(this.#byPath.get(fold(resolvePath(folderOf(note.path), path)))),
      byName: (name) => {
        const path = fold(resolvePath('', name))
        return found(path === '' ? undefined : (this.#byName.get(path) ?? this.#byName.get(nameOf(path))))
      },
    }
  }
}
