import { expect, test } from 'vitest'
import { parseCustomViewMessage } from './customViewMessage.ts'

const accepts = (message: object, { origin = 'null', source = window as Window | null } = {}) => {
  const data = { source: 'quenzo-custom-ui', version: 1, viewId: 'beans', ...message }
  return parseCustomViewMessage({ source, origin, data }, window, 'beans') !== undefined
}

const storage = { action: 'storage', requestId: 'storage_1', operation: 'get', key: 'settings' }
const generate = { action: 'ai-generate', requestId: 'ai_1', prompt: 'Beans?' }
const upload = {
  action: 'asset-upload',
  requestId: 'asset_1',
  entityTypeKey: 'bean',
  fileName: '照片.png',
  mediaType: 'image/png',
  data: 'YQ==',
}
const rect = { x: -5, y: 0, width: 1, height: 4096 }
const widget = {
  action: 'host-widget',
  widgetId: 'host_1',
  kind: 'capture-editor',
  operation: 'upsert',
  rect,
}
const open = { action: 'open-external', url: 'https://example.org/beans' }

test.each([
  ['a request', storage],
  ['the largest id', { ...storage, requestId: 'storage_9999999999' }],
  ['a value of a megabyte', { ...storage, operation: 'set', value: 'a'.repeat(1_048_574) }],
  ['an upload', upload],
  ['the largest picture', { ...upload, data: 'a'.repeat(14_680_064) }],
  ['a question', { ...generate, maxOutputTokens: 64 }],
  ['a widget', widget],
  ['the end of a widget', { ...widget, operation: 'remove', rect: undefined }],
  ['a link', open],
  ['an App', { action: 'app-status', requestId: 'app_1', appId: 'org.example' }],
])('%s is accepted', (_, message) => {
  expect(accepts(message)).toBe(true)
})

test.each([
  ['another view', { ...storage, viewId: 'peas' }],
  ['an unknown action', { action: 'explode' }],
  ['an id of zero', { ...storage, requestId: 'storage_0' }],
  ['an id with a leading zero', { ...storage, requestId: 'storage_01' }],
  ['an id of another kind', { ...storage, requestId: 'asset_1' }],
  ['a key in capitals', { ...storage, key: 'Settings' }],
  ['a long key', { ...storage, key: 'a'.repeat(65) }],
  ['a large value', { ...storage, operation: 'set', value: 'a'.repeat(1_048_575) }],
  ['no value', { ...storage, operation: 'set' }],
  ['a list of data', { action: 'entity', requestId: 'entity_1', operation: 'create', payload: [] }],
  ['a drawing', { ...upload, mediaType: 'image/svg+xml' }],
  ['no question', { ...generate, prompt: ' ' }],
  ['too few tokens', { ...generate, maxOutputTokens: 32 }],
  ['parts of tokens', { ...generate, maxOutputTokens: 100.5 }],
  ['an empty widget', { ...widget, rect: { ...rect, width: 0 } }],
  ['an App in no App', { ...widget, kind: 'app-view' }],
  ['a script', { ...open, url: 'javascript:alert(1)' }],
  ['a link with a password', { ...open, url: 'https://ann:beans@example.org' }],
  ['an App of one word', { action: 'app-status', requestId: 'app_1', appId: 'beans' }],
])('%s is refused', (_, message) => {
  expect(accepts(message)).toBe(false)
})

test('only the own frame is heard', () => {
  expect(accepts(storage, { origin: 'https://example.org' })).toBe(false)
  expect(accepts(storage, { source: null })).toBe(false)
})
