import { resolve } from 'node:path'

interface Bundle {
  getModuleInfo(id: string): { importedIds: string[] } | null
}

const at = (files: string[]) => files.map((file) => resolve('src', file))

/** Entry modules of the first notes. */
const needed = at(['shell/App.tsx', 'feed/HomeFeedPage.tsx', 'session/userSession.ts'])
/** Entry modules of the pages that anybody may read. */
const visited = at(['publishing/pages/SharedNotePage.tsx', 'publishing/blog/post/BlogPostPage.tsx'])
/** Entry modules of the sign-in screen and of public blogs, which must wait neither for the application nor for texts. */
const early = at([
  'boot/index.tsx',
  'session/AuthGate.tsx',
  'session/AuthScreen.tsx',
  'publishing/blog/BlogPages.tsx',
])
/** Entry modules of every page. The query library's own index would bring much that only the application uses. */
const first = [
  ...at(['boot/index.tsx']),
  resolve('node_modules/@tanstack/query-core/build/modern/queryClient.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/QueryClientProvider.js'),
]
const libraryIndex = /@tanstack.*index\.js$/

/** The modules with all their static imports. */
function withImports(modules: string[], bundle: Bundle, skipped?: RegExp): Set<string> {
  const found = new Set(modules)
  for (const id of found) {
    if (skipped?.test(id)) continue
    for (const imported of bundle.getModuleInfo(id)?.importedIds ?? []) found.add(imported)
  }
  return found
}

interface Chunks {
  /** What every page begins with. */
  start: Set<string>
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
    start: withImports(first, bundle, libraryIndex),
    application: new Set(modules.filter((id) => !readable.has(id))),
    reading: new Set(modules.filter((id) => readable.has(id))),
  }
}

/** Bundles these modules into a few chunks. By default there would be forty, larger in sum and slower to load. */
const chunkOf = (name: keyof Chunks) => ({
  debugName: name,
  name(id: string, bundle: Bundle) {
    chunks ??= findChunks(bundle)
    return chunks[name].has(id) ? name : null
  },
  // Modules shared with the early screens stay in their chunks.
  includeDependenciesRecursively: false,
})

export const firstScreenChunks = [chunkOf('start'), chunkOf('reading'), chunkOf('application')]
