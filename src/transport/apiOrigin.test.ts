import { afterEach, expect, test, vi } from 'vitest'
import { apiUrl, getApiOrigin } from './apiOrigin.ts'

afterEach(() => {
  vi.unstubAllEnvs()
  localStorage.clear()
  delete window.quenzoDesktop
})

const stored = '"https://own.example/"'

test.each([
  { where: 'a browser', origin: 'http://localhost:3000' },
  { where: 'a browser that happens to hold the key', stored, origin: 'http://localhost:3000' },
  { where: 'a build with an origin', builtIn: 'https://api.example/', origin: 'https://api.example' },
  { where: 'the desktop', desktop: true, origin: 'http://localhost:3333' },
  { where: 'the desktop with an address', desktop: true, stored, origin: 'https://own.example' },
])('$where talks to $origin', ({ stored, builtIn = '', desktop, origin }) => {
  vi.stubEnv('VITE_API_ORIGIN', builtIn)
  if (stored) localStorage.setItem('quenzoEndpoint', stored)
  if (desktop) window.quenzoDesktop = { platform: 'linux', signIn: async () => ({ ok: true }) }
  expect(getApiOrigin()).toBe(origin)
  expect(apiUrl('/api/x')).toBe(`${origin}/api/x`)
})
