import { resolve } from 'node:path'

interface Bundle {
  getModuleInfo(id: string): { importedIds: string[]; dynamicallyImportedIds: string[] } | null
}

const at = (...files: string[]) => files.map((file) => resolve('src', file))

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
]
/** What these load on demand follows the first notes in every visit. */
const frame = at(
  'screens/widgets.tsx',
  'screens/headerButtons.tsx',
  'shell/layout/DeferredGlobalWidgets.tsx',
  'shell/search/HeaderSearchBar.tsx',
  'shell/sidebar/DesktopSidebar.tsx',
  'shell/sidebar/entries/SidebarList.tsx',
)
/** Likewise, once the frame is there. */
const editor = at(
  'screens/editorPreload.ts',
  'screens/fullscreenPreload.ts',
  'editor/kits/blockToolKits.tsx',
  'editor/kits/toolbarKits.tsx',
  'editor/kits/toolbars/FixedToolbar.tsx',
  'editor/review/discussionKits.tsx',
)

/** Blogs and the sign-in screen load some of these later. */
const control = /\/src\/ui\/|\/node_modules\/(@base-ui|@floating-ui)\//

/** These name all that a library has, most of which is used later or never. */
const libraryIndex = /(@tanstack.*|react-router\/dist\/production\/)index\.js$/

/** Grammars and formulas, which the editor's libraries name and only other code uses. */
const unused = /lowlight\/lib\/(all|common)\.js$|micromark-extension-math\/lib\/html\.js$/

/** The modules with all their static imports. */
function withImports(modules: string[], bundle: Bundle): Set<string> {
  const found = new Set(modules)
  for (const id of found) {
    if (libraryIndex.test(id)) continue
    for (const imported of bundle.getModuleInfo(id)?.importedIds ?? [])
      if (!unused.test(imported)) found.add(imported)
  }
  return found
}

/**
 * Each module goes to the first of these that has it.
 * The sign-in screen waits for the first three alone, and blogs for `start`, `controls` and `listing`.
 */
function findChunks(bundle: Bundle) {
  const onDemand = (modules: string[]) =>
    modules.flatMap((id) => bundle.getModuleInfo(id)?.dynamicallyImportedIds ?? [])
  const [start, early, listing, reading, application, framed, written] = [
    everyPage,
    signIn,
    blog,
    texts,
    firstNotes,
    onDemand(frame),
    onDemand(editor),
  ].map((entries) => withImports(entries, bundle))
  if (!start || !early || !listing || !reading || !application || !framed || !written)
    throw new Error('Entry modules are missing')
  const needed = [...application]
  const late = needed.filter((id) => !early.has(id) && !listing.has(id))
  // What other pages begin with stays in files of its own: they would wait for the whole frame.
  const later = [...framed, ...written].filter((id) => ![early, listing, reading].some((set) => set.has(id)))
  const overlays = withImports(
    later.filter((id) => control.test(id)),
    bundle,
  )
  return {
    start,
    controls: new Set(needed.filter((id) => early.has(id) && listing.has(id))),
    session: new Set(needed.filter((id) => early.has(id) && !listing.has(id))),
    listing: new Set(needed.filter((id) => !early.has(id) && listing.has(id))),
    reading: new Set(late.filter((id) => reading.has(id))),
    application: new Set(late),
    overlays: new Set(later.filter((id) => overlays.has(id))),
    frame: new Set(later.filter((id) => framed.has(id))),
    editor: new Set(later),
  }
}

const names = [
  'start',
  'controls',
  'session',
  'listing',
  'reading',
  'application',
  'overlays',
  'frame',
  'editor',
] as const

let chunks: ReturnType<typeof findChunks> | undefined

/**
 * Bundles what every visit loads into a few chunks.
 * By default there would be two hundred, larger in sum, and each request takes as long as running the code in it.
 */
export const codeChunks = names.map((name) => ({
  debugName: name,
  name(id: string, bundle: Bundle) {
    chunks ??= findChunks(bundle)
    return chunks[name].has(id) ? name : null
  },
  // What is left over stays where the bundler puts it.
  includeDependenciesRecursively: false,
}))
