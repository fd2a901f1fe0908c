import { resolve } from 'node:path'
import { at, type Bundle, firstScreens, withImports } from './firstScreenChunks.ts'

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

/** What visitors load later, who see neither. */
const visitors = at(
  'session/TwoFactorForms.tsx',
  'stores/toasts/Toaster.tsx',
  'markdown/photos/PhotoViewer.tsx',
  'attachments/players/AttachmentPlayers.tsx',
  'attachments/AttachmentRender.tsx',
  'ai/shared/SharedConversationPage.tsx',
)

/** Small, and needed by messages and dates on every page. */
const basics = /\/src\/(platform|texts)\/|\/node_modules\/date-fns\//

/** Menus, dialogs and fields, which most pages load sooner or later. */
const control = /\/src\/ui\/|\/node_modules\/(@base-ui|@floating-ui)\//

/** Whatever edits text has it. */
const editedDocument = resolve('node_modules/slate/dist/index.es.js')

function infoOf(id: string, bundle: Bundle) {
  const info = bundle.getModuleInfo(id)
  if (!info) throw new Error(`${id} is missing`)
  return info
}

const loadedBy = (modules: string[], bundle: Bundle) =>
  modules.flatMap((id) => infoOf(id, bundle).dynamicallyImportedIds)

/** All modules that something loads on demand. */
function loadedAnywhere(bundle: Bundle): Set<string> {
  const found = new Set(at('boot/index.tsx'))
  const onDemand = new Set<string>()
  for (const id of found) {
    const { importedIds = [], dynamicallyImportedIds = [] } = bundle.getModuleInfo(id) ?? {}
    for (const loaded of dynamicallyImportedIds) onDemand.add(loaded)
    for (const next of [...importedIds, ...dynamicallyImportedIds]) found.add(next)
  }
  return onDemand
}

/** Each module goes to the first of these that has it. */
function findChunks(bundle: Bundle) {
  for (const id of visitors) infoOf(id, bundle)
  const first = firstScreens(bundle)
  const framed = withImports(loadedBy(frame, bundle), bundle)
  const all = [...withImports([...framed, ...loadedBy(editor, bundle)], bundle)].filter(
    (id) => !first.has(id),
  )
  const overlays = withImports(
    all.filter((id) => control.test(id)),
    bundle,
  )
  const visited = withImports(visitors, bundle)
  const withoutEditor = new Set(
    [...loadedAnywhere(bundle)]
      .map((id) => withImports([id], bundle))
      .filter((modules) => !modules.has(editedDocument))
      .flatMap((modules) => [...modules]),
  )
  return {
    basics: new Set(all.filter((id) => basics.test(id))),
    overlays: new Set(all.filter((id) => overlays.has(id))),
    frame: new Set(all.filter((id) => framed.has(id) && !visited.has(id))),
    // Pages without an editor would wait for all of it if it had one module of theirs.
    editor: new Set(all.filter((id) => !withoutEditor.has(id) && !visited.has(id))),
  }
}

let chunks: ReturnType<typeof findChunks> | undefined

/**
 * Bundles what every visit loads after its first notes into a few chunks.
 * By default there would be a hundred and fifty, and each request takes as long as running the code in it.
 */
export const laterChunks = (['basics', 'overlays', 'frame', 'editor'] as const).map((name) => ({
  debugName: name,
  name(id: string, bundle: Bundle) {
    chunks ??= findChunks(bundle)
    return chunks[name].has(id) ? name : null
  },
  includeDependenciesRecursively: false,
}))
