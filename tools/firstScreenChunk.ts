import { resolve } from 'node:path'

interface Bundle {
  getModuleInfo(id: string): { importedIds: string[] } | null
}

const at = (files: string[]) => files.map((file) => resolve('src', file))

/** What the first notes need. */
const needed = at(['shell/root/App.tsx', 'feed/HomeFeedPage.tsx', 'session/userSession.ts'])
/** What signing in needs: nobody must wait for the application there. */
const early = at(['boot/index.tsx', 'session/AuthGate.tsx', 'session/AuthScreen.tsx'])

/** The modules with all that they import, save for what they load on demand. */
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

/**
 * Puts everything that the first notes need into one file. Left to itself the bundler makes forty of it, which are
 * larger together and wait for each other.
 */
export const firstScreenChunk = {
  debugName: 'application',
  name(id: string, bundle: Bundle) {
    members ??= membersOf(bundle)
    return members.has(id) ? 'application' : null
  },
  // Those that the sign-in screen shares stay where it finds them.
  includeDependenciesRecursively: false,
}
