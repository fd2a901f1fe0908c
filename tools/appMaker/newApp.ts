import { cpSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'

const samples = join(import.meta.dirname, '..', '..', 'samples')
/** The one that needs the least beside its program. */
export const template = join(samples, 'habits')

/** Stands for the author's own until they name it. */
export const copiedRepository = 'https://example.com/'

const readJson = (file: string) => JSON.parse(readFileSync(file, 'utf8'))
const writeJson = (file: string, value: object) => writeFileSync(file, `${JSON.stringify(value, null, 2)}\n`)

/** A part of an App's id. */
const idPart = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z\d]+/g, '-')
    .replace(/^[^a-z]+|-$/g, '')

/** Two people may well choose the same name for their Apps, so the id begins with theirs. */
function idFor(name: string): string {
  const { USER = '', USERNAME = USER } = process.env
  return `${idPart(USERNAME) || 'my'}.${idPart(name) || 'app'}`
}

const files = {
  'package.json': (appId: string) => ({
    name: appId,
    private: true,
    type: 'module',
    scripts: { dev: 'quenzo-app dev', package: 'quenzo-app package' },
    // No devDependency: npm leaves those out where NODE_ENV is "production".
    dependencies: { 'quenzo-apps': `file:${samples.replaceAll('\\', '/')}` },
  }),
  'tsconfig.json': () => ({
    compilerOptions: {
      target: 'es2024',
      lib: ['es2024', 'dom', 'dom.iterable'],
      module: 'esnext',
      moduleResolution: 'bundler',
      allowImportingTsExtensions: true,
      verbatimModuleSyntax: true,
      strict: true,
      skipLibCheck: true,
      noEmit: true,
    },
    exclude: ['node_modules', 'release'],
  }),
}

/** Copies a small App into a new folder, under an id and a name of its own. */
export function newApp(folder: string) {
  if (existsSync(folder) && readdirSync(folder).length > 0) throw new Error(`${folder} is not empty.`)
  const name = basename(folder)
  const appId = idFor(name)
  cpSync(template, folder, { recursive: true, filter: (path) => !path.includes('.test.') })

  for (const file of readdirSync(folder).filter((path) => path.endsWith('.ts'))) {
    const path = join(folder, file)
    writeFileSync(path, readFileSync(path, 'utf8').replaceAll("'../sdk/", "'quenzo-apps/sdk/"))
  }
  const manifest = join(folder, 'manifest.json')
  const { source, ...fields } = readJson(manifest)
  const repository = `${copiedRepository}${appId.replace('.', '/')}`
  writeJson(manifest, { ...fields, appId, version: '1.0.0', source: { ...source, repository } })

  const words = name.replace(/[-_.]+/g, ' ').trim()
  const title = words.charAt(0).toUpperCase() + words.slice(1)
  for (const locale of readdirSync(join(folder, 'locales'))) {
    const path = join(folder, 'locales', locale)
    writeJson(path, { ...readJson(path), title })
  }
  for (const [file, content] of Object.entries(files)) writeJson(join(folder, file), content(appId))
  writeFileSync(join(folder, '.gitignore'), 'node_modules/\nrelease/\n')

  console.log(`${appId} is in ${folder}. There:
  npm install        once
  npm run dev        shows the App in Quenzo, under Apps > Developers, and each change at once
  npm run package    writes the file that the marketplace takes`)
}
