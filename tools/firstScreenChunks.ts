import { resolve } from 'node:path'

export interface Bundle {
  getModuleInfo(id: string): { importedIds: string[]; dynamicallyImportedIds: string[] } | null
}

export const at = (...files: string[]) => files.map((file) => resolve('src', file))

// Entry modules.
const everyPage = [
  ...at('boot/index.tsx'),
  resolve('node_modules/@tanstack/query-core/build/modern/queryClient.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/QueryClientProvider.js'),
]
const signIn = at('session/AuthGate.tsx', 'session/AuthScreen.tsx')
const blog = at('publishing/blog/PublicBlogPage.tsx')
/** Shared notes and posts. */
const texts = at('publishing/pages/SharedNotePage.tsx', 'publishing/blog/post/BlogPostPage.tsx')
const firstNotes = [
  ...at('shell/App.tsx', 'feed/HomeFeedPage.tsx', 'session/userSession.ts'),
  resolve('node_modules/react-router/dist/production/lib/components.js'),
  resolve('node_modules/@tanstack/query-core/build/modern/hydration.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/useIsFetching.js'),
]

/** These name all that a library has, most of which is used later or never. */
const libraryIndex = /(@tanstack.*|react-router\/dist\/production\/)index\.js$/

/** Grammars, formulas and pages made by servers, which libraries name and only other code uses. */
const unused =
  /lowlight\/lib\/(all|common)\.js$|micromark-extension-math\/lib\/html\.js$|lib\/dom\/ssr\/components\.js$/

/** The modules with all their static imports. */
export function withImports(modules: string[], bundle: Bundle): Set<string> {
  const found = new Set(modules)
  for (const id of found) {
    if (libraryIndex.test(id)) continue
    for (const imported of bundle.getModuleInfo(id)?.importedIds ?? [])
      if (!unused.test(imported)) found.add(imported)
  }
  return found
}

/** All that some first screen waits for. */
export const firstScreens = (bundle: Bundle) =>
  withImports([...everyPage, ...signIn, ...blog, ...texts, ...firstNotes], bundle)

/**
 * Each module goes to the first of these that has it.
 * The sign-in screen waits for the first two alone, and blogs for the third as well.
 */
function findChunks(bundle: Bundle) {
  const [start, early, listing, reading, application] = [everyPage, signIn, blog, texts, firstNotes].map(
    (entries) => withImports(entries, bundle),
  )
  if (!start || !early || !listing || !reading || !application) throw new Error('Entry modules are missing')
  const needed = [...application]
  const late = needed.filter((id) => !early.has(id) && !listing.has(id))
  return {
    start,
    controls: new Set(needed.filter((id) => early.has(id) && listing.has(id))),
    listing: new Set(needed.filter((id) => !early.has(id) && listing.has(id))),
    reading: new Set(late.filter((id) => reading.has(id))),
    application: new Set(late),
  }
}

let chunks: ReturnType<typeof findChunks> | undefined

/**
 * Bundles the modules of the first screens into a few chunks.
 * By default there would be forty, larger in sum and slower to load.
 */
const chunkOf = (name: keyof ReturnType<typeof findChunks>) => ({
  debugName: name,
  name(id: string, bundle: Bundle) {
    chunks ??= findChunks(bundle)
    return chunks[name].has(id) ? name : null
  },
  // What is left over stays where the bundler puts it.
  includeDependenciesRecursively: false,
})

export const firstScreenChunks = (['start', 'controls', 'listing', 'reading', 'application'] as const).map(
  chunkOf,
)
