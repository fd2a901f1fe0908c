import { resolve } from 'node:path'

export interface Bundle {
  getModuleInfo(id: string): { importedIds: string[]; dynamicallyImportedIds: string[] } | null
}

export const at = (...files: string[]) => files.map((file) => resolve('src', file))

// Entry modules.

/** Some are so small that a request for each would take longer than their code. */
const everyPage = [
  ...at(
    'boot/index.tsx',
    'platform/inputMethod.ts',
    'ui/controls/fields/Checkbox.tsx',
    'ui/controls/fields/TextField.tsx',
  ),
  resolve('node_modules/@tanstack/query-core/build/modern/queryClient.js'),
  resolve('node_modules/@tanstack/query-core/build/modern/mutationObserver.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/QueryClientProvider.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/infiniteQueryOptions.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/queryOptions.js'),
  resolve('node_modules/@tanstack/react-query/build/modern/useMutation.js'),
]
const gate = at('session/AuthGate.tsx')
const signIn = [...gate, ...at('session/AuthScreen.tsx')]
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
 * The sign-in screen waits for the first four alone, and blogs for the first two and `listing`.
 */
function findChunks(bundle: Bundle) {
  const load = (entries: string[]) => withImports(entries, bundle)
  const early = load(signIn)
  const listing = load(blog)
  const reading = load(texts)
  const application = load(firstNotes)
  const needed = [...application]
  return {
    start: load(everyPage),
    controls: new Set([...early].filter((id) => listing.has(id) || reading.has(id))),
    session: new Set([...load(gate), ...needed.filter((id) => early.has(id))]),
    signIn: early,
    listing: new Set(needed.filter((id) => listing.has(id))),
    reading: new Set(needed.filter((id) => reading.has(id))),
    application,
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

export const firstScreenChunks = (
  ['start', 'controls', 'session', 'signIn', 'listing', 'reading', 'application'] as const
).map(chunkOf)
