import { strToU8 } from 'fflate'
import { testManifest } from '../src/contracts/apps/manifest/testManifest.ts'
import { type AppFile, packRelease } from './build/packRelease.ts'

const text = { type: 'string', maxLength: 100 }

/** An App with one entry in the sidebar, which keeps beans. */
export const testApp = {
  ...testManifest,
  permissions: {
    required: ['data:own:read', 'data:own:write', 'assets:own:read', 'assets:own:write'],
    optional: ['secrets:own:read', 'secrets:own:write', 'secrets:share', 'network:http', 'ai:generate'],
  },
  network: { domains: ['example.org', '*.example.org'] },
  commands: [{ id: 'open', titleKey: 'title' }],
  contributes: {
    items: [{ id: 'main', kind: 'command', surface: 'sidebar', handler: 'open', titleKey: 'title' }],
  },
  dataTypes: [
    {
      typeKey: 'bean',
      schemaVersion: 1,
      schema: {
        type: 'object',
        additionalProperties: false,
        required: ['name'],
        properties: {
          name: { ...text, pattern: '^(\\w+\\s?)*$' },
          count: { type: 'integer', minimum: 0 },
          sown: { ...text, format: 'date-time' },
        },
      },
      indexes: [
        { field: 'name', kind: 'string', sortable: true },
        { field: 'count', kind: 'number', sortable: true },
        { field: 'sown', kind: 'datetime' },
      ],
    },
  ],
}

const texts = {
  title: 'Beans',
  name: 'Beans',
  summary: 'Counts your beans',
  description: 'Sow, water, count.',
}

const english = (title = texts.title): AppFile => ({
  path: 'locales/en.json',
  content: strToU8(JSON.stringify({ ...texts, title })),
})

/** Files replace those of the same name. */
export const testPackage = (changes: object = {}, bundle = 'postMessage(1)', files: AppFile[] = []) =>
  packRelease({
    manifest: { ...testApp, ...changes },
    bundle,
    files: files.some(({ path }) => path === english().path) ? files : [english(), ...files],
    source: [],
  })

/** The same App with a page of its own, which opens from these places. */
export const testViewPackage = (
  appId: string,
  html: string,
  surfaces = ['sidebar'],
  { title = texts.title, ...changes }: { title?: string; version?: string } = {},
) =>
  testPackage(
    {
      ...changes,
      appId,
      ui: { ...testApp.ui, customViews: [{ id: 'beans', entry: 'views/beans.html' }] },
      contributes: {
        items: surfaces.map((surface, index) => ({
          id: index === 0 ? 'main' : `main-${index}`,
          kind: 'view',
          surface,
          handler: 'open',
          titleKey: 'title',
          viewId: 'beans',
        })),
      },
    },
    undefined,
    [english(title), { path: 'views/beans.html', content: strToU8(html) }],
  )
