// Checks who may import whom. One wrong import can pull a whole screen into the first load, and features that load each
// other's code can't be changed alone. Only type imports are free.
import { globSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

/** Each folder may import those above it. Folders on one line may not import each other. */
const client = [
  ['platform'],
  ['contracts'],
  ['texts'],
  ['ui'],
  ['screens'],
  ['transport'],
  ['stores'],
  ['ui/overlays'],
  ['people', 'mascot'],
  ['markdown'],
  ['attachments'],
  ['editor/document'],
  ['editor/markdown'],
  ['editor/marks'],
  ['editor/surface'],
  ['editor/writing'],
  ['editor/tools'],
  ['editor/kinds'],
  ['editor/files'],
  ['editor/review'],
  ['editor/ai'],
  ['editor/kits'],
  ['editor'],
  ['composer'],
  ['notes'],
  ['agents', 'apps'],
  [
    'feed',
    'resources',
    'transfer',
    'publishing',
    'settings',
    'feedback',
    'ai',
    'marketplace',
    'companion',
    'music',
    'lab',
  ],
  ['session'],
  ['shell'],
  ['guide'],
  ['boot'],
  ['uncalled'],
].map((line) => line.map((folder) => `src/${folder}/`))

/** The same for the service, with the files that its folders import. The last line is everything else. */
const service = [
  ['readKey.ts'],
  ['askWorker.ts', 'secretKey.ts', 'readableIssues.ts', 'http/'],
  ['database/'],
  ['administration/', 'tokens/', 'companion/'],
  ['accounts/', 'music/', 'notes/'],
  ['tags/', 'files/', 'webhooks/'],
  ['imports/'],
  ['publishing/'],
  ['ai/', 'feedback/', 'onboarding/'],
  ['agents/', 'apps/'],
  ['findSharedFile.ts', 'rpc.ts'],
  ['routers/'],
  [''],
].map((line) => line.map((name) => `service/${name}`))

/** Against the order. */
const exceptions: [file: string, target: string][] = [
  // Notes know their files by the address.
  ['service/notes/', 'service/files/filePath.ts'],
  // A note takes its files out of the trash.
  ['service/notes/noteLinks.ts', 'service/files/restoreFiles.ts'],
  // A conversation shows what agents have done in it.
  ['service/ai/conversations.ts', 'service/agents/withAgentEvents.ts'],
  // Readers of a shared conversation see the answer of an agent as its owner does.
  ['service/ai/sharedConversations.ts', 'src/agents/activity/readAgentAnswer.ts'],
]

/** What code may import from elsewhere. */
const others: Record<string, string[]> = {
  // The editor's own Markdown, for commands on notes.
  'service/': ['src/contracts/', 'edge/', 'src/editor/markdown/', 'src/editor/document/'],
  'edge/': [],
  'samples/': ['src/contracts/', 'tools/'],
  'e2e/': ['edge/', 'service/', 'samples/', 'src/contracts/', 'src/screens/', 'tools/'],
  'tools/bench/': ['src/', 'service/', 'tools/'],
  'tools/companions/': ['src/companion/catalogue/', 'tools/'],
  'tools/': ['edge/', 'service/', 'samples/', 'src/contracts/', 'src/texts/'],
}

/** These load what lies below them, on demand: that is what they are for. */
const loadsAnything = ['src/screens/', 'src/boot/']

/** The longest name that fits: `src/ui/overlays/` is a layer of its own inside `src/ui/`. */
const folderOf = (file: string, folders: string[]) =>
  folders.filter((folder) => file.startsWith(folder)).sort((a, b) => b.length - a.length)[0]

function mayImport(file: string, target: string): boolean {
  // The store of notes is built on these files: an import back would be a cycle.
  if (file.startsWith('src/stores/unsent/') && target.startsWith('src/stores/notes/')) return false
  if (exceptions.some(([from, to]) => file.startsWith(from) && target === to)) return true
  for (const order of [client, service]) {
    const [from, to] = [file, target].map((path) => folderOf(path, order.flat()))
    const level = (folder: string) => order.findIndex((line) => line.includes(folder))
    if (from && to) return from === to || level(to) < level(from)
  }
  const folders = Object.keys(others)
  const from = folderOf(file, folders)
  // A new folder of the client needs its place in the order above.
  if (!from) return false
  return from === folderOf(target, folders) || !!others[from]?.some((folder) => target.startsWith(folder))
}

const valueImports = /^(?:import|export)\s(?!type\b)(?:[^'"]*?\sfrom\s+)?['"](\.[^'"]+)['"]/gm
const dynamicImports = /\bimport\(\s*['"](\.[^'"]+)['"]\s*\)/g

// Tests may set up whatever stands around the code.
const files = globSync('{src,service,samples,edge,e2e,tools}/**/*.{ts,tsx}').filter(
  (file) => !file.includes('.test.'),
)

const problems = files.flatMap((file) => {
  const text = readFileSync(file, 'utf8')
  const loadsOnDemand = !loadsAnything.some((folder) => file.startsWith(folder))
  return [...text.matchAll(valueImports), ...(loadsOnDemand ? text.matchAll(dynamicImports) : [])]
    .map(([, target = '']) => join(dirname(file), target))
    .filter((target) => !mayImport(file, target))
    .map((target) => `${file} may not import ${target}`)
})
for (const problem of problems) console.error(problem)
if (problems.length > 0) process.exitCode = 1
