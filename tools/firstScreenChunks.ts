import { resolve } from 'node:path'

interface Bundle {
  getModuleInfo(id: string): { importedIds: string[] } | null
}

const at = (files: string[]) => files.map((file) => resolve('src', file))

/** Entry modules of the first notes. */
const needed = at(['shell/App.tsx', 'feed/HomeFeedPage.tsx', 'session/userSession.ts'])
/** Entry modules of the pages that anybody may read. */
const visited = at(['publishing/pages/SharedNotePage.tsx'])
/** Entry modules of the sign-in screen, which must not wait for the application. */
const early = at(['boot/index.tsx', 'session/AuthGate.tsx', 'session/AuthScreen.tsx'])

/** The modules with all their static imports. */
function withImports(modules: string[], bundle: Bundle): Set<string> {
  const found = new Set(modules)
  for (const id of found)
    for (const imported of bundle.getModuleInfo(id)?.importedIds ?? []) found.add(imported)
  return found
}

interface Chunks {
  application: Set<string>
  /** What the pages of visitors need too: they must not load the application. */
  reading: Set<string>
}

let chunks: Chunks | undefined

function findChunks(bundle: Bundle): Chunks {
  const others = withImports(early, bundle)
  const readable = withImports(visited, bundle)
  const modules = [...withImports(needed, bundle)].filter((id) => !others.has(id))
  return {
    application: new Set(modules.filter((id) => !readable.has(id))),
    reading: new Set(modules.filter((id) => readable.has(id))),
  }
}

/** Bundles all modules of the first notes into two chunks. By default there would be forty, larger in sum and slower to load. */
const chunkOf = (name: keyof Chunks) => ({
  debugName: name,
  name(id: string, bundle: Bundle) {
    chunks ??= findChunks(bundle)
    return chunks[name].has(id) ? name : null
  },
  // Modules shared with the sign-in screen stay in its chunks.
  includeDependenciesRecursively: false,
})

export const firstScreenChunks = [chunkOf('reading'), chunkOf('application')]
