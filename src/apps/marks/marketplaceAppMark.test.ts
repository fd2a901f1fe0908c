import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { marketplaceAppCover, marketplaceAppMark } from './marketplaceAppMark.ts'

const ours = ['api-playground', 'memory-cards', 'vault', 'habits', 'kanban', 'mind-map', 'pomodoro', 'radio']

test.each(ours)('The pictures of %s lie beside the page', (name) => {
  for (const picture of [marketplaceAppCover, marketplaceAppMark])
    expect(existsSync(`public${picture(`cloud.quenzo.${name}`)}`)).toBe(true)
})

test("An App's own picture comes first, and strangers get none of ours", () => {
  expect(marketplaceAppCover('cloud.quenzo.vault', 'https://a.example/icon.png')).toBe(
    'https://a.example/icon.png',
  )
  expect(marketplaceAppCover('cloud.quenzo.vault', '')).toBe('/marketplace/quenzo-vault-v4.png')
  expect(marketplaceAppCover('example.vault')).toBeUndefined()
  expect(marketplaceAppMark('constructor')).toBeUndefined()
})
