import { composed } from '../../../src/contracts/composed.ts'
import { type ArchiveFile, folderOf, nameOf, withoutEnding } from '../archive/ArchiveFile.ts'
import type { Links, Place } from './convertMarkup.ts'

/** Links and file names often differ in case. */
const fold = (path: string) => composed(path).toLowerCase()

function resolvePath(folder: string, path: string): string {
  const names = path.startsWith('/') || folder === '' ? [] : folder.split('/')
  for (const name of path.replaceAll('\\', '/').split('/')) {
    if (name === '..') names.pop()
    else if (name !== '' && name !== '.') names.push(name)
  }
  return names.join('/')
}

export type Target = { note: ArchiveFile } | { file: ArchiveFile }

/** Resolves the links in an archive. */
export class ArchiveLinks {
  readonly #byPath = new Map<string, Target>()
  readonly #byName = new Map<string, Target>()

  constructor(notes: readonly ArchiveFile[], files: readonly ArchiveFile[]) {
    const targets = [...notes.map((note) => ({ note })), ...files.map((file) => ({ file }))]
    const pathOf = (target: Target) => ('note' in target ? target.note : target.file).path
    const depth = (target: Target) => pathOf(target).split('/').length
    // If names are ambiguous, the file closer to the root wins.
    for (const target of targets.sort((a, b) => depth(a) - depth(b))) {
      const path = fold(pathOf(target))
      this.#byPath.set(path, target)
      // Links refer to the shorter of a table's two exports.
      if ('note' in target) this.#byPath.set(path.replace(/_all\.csv$/, '.csv'), target)
      const names = [path, nameOf(path)]
      if ('note' in target) names.push(withoutEnding(path), withoutEnding(nameOf(path)))
      for (const name of names) if (!this.#byName.has(name)) this.#byName.set(name, target)
    }
    // "photo.JPG" may lie beside "photo.jpg".
    for (const target of targets) this.#byPath.set(pathOf(target), target)
  }

  /** Returns a resolver for the links of one note. `place` returns a target's new location. */
  of(note: ArchiveFile, place: (target: Target) => Place | undefined): Links {
    const found = (target: Target | undefined) => target && place(target)
    return {
      byPath: (written) => {
        const path = composed(resolvePath(folderOf(note.path), written))
        return found(this.#byPath.get(path) ?? this.#byPath.get(fold(path)))
      },
      byName: (name) => {
        const written = composed(resolvePath('', name))
        const path = fold(written)
        const target = path === '' ? undefined : (this.#byName.get(path) ?? this.#byName.get(nameOf(path)))
        if (!target || 'note' in target) return found(target)
        // The one that is written just so, if others beside it differ in case only.
        const beside = resolvePath(folderOf(target.file.path), nameOf(written))
        return found(this.#byPath.get(beside) ?? target)
      },
    }
  }
}
