// The tests' jsdom runs in a context of its own. It lacks streams and the like, which browsers and Node both have.
import { webcrypto } from 'node:crypto'
import { runInThisContext } from 'node:vm'

const node: object = runInThisContext('globalThis')

for (const [name, property] of Object.entries(Object.getOwnPropertyDescriptors(node))) {
  if (!(name in globalThis)) Object.defineProperty(globalThis, name, property)
}
Object.defineProperty(globalThis.crypto, 'subtle', { value: webcrypto.subtle, configurable: true })
// Its clock has no entries either.
globalThis.performance.getEntriesByType ??= () => []
