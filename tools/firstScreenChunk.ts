import { resolve } from 'node:path'

interface Bundle {
  getModuleInfo(id: string): { importedIds: string[] } | null
}

const at = (files: string[]) => files.map((file) => resolve('src', file))

/** Entry modules of the first notes. */
const needed = at(['shell/App.tsx', 'feed/HomeFeedPage.tsx', 'session/userSession.ts'])
/** Entry modules of the sign-in screen, which must not wait for the application. */
const early = at(['boot/index.tsx', 'session/AuthGate.tsx', 'session/AuthScreen.tsx'])

/** The modules with all their static imports. */
function withImports(modules: string[], bundle: Bundle): Set<string> {
  const found = new Set(modules)
  for (const id of found)
    for (const imported of bundle.getModuleInfo(id)?.importedIds ?? []) found.add(imported)
  return found
}

function membersOf(bundle: Bundle): Set<string> {
  const others = withImports(early, bundle)
  return new Set([...withImports(needed, bundle)].filter((id) => !others.has(id)))
}

let members: Set<string> | undefined

/** Bundles all modules of the first notes into one chunk. By default there would be forty, larger in sum and slower to load. */
export const firstScreenChunk = {
  debugName: 'application',
  name(id: string, bundle: Bundle) {
    members ??= membersOf(bundle)
    return members.has(id) ? 'application' : null
  },
  // Modules shared with the sign-in screen stay in its chunks.
  includeDependenciesRecursively: false,
}
