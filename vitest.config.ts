import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { chromiumLaunch } from './tools/chromium.ts'
import { sandboxBootstrap } from './tools/sandboxBootstrap.ts'

const define = { __BUILD_ID__: JSON.stringify('test') }

/** Generous, so that only hanging tests fail, not slow machines. */
const patience = { testTimeout: 120_000, expect: { poll: { timeout: 60_000 } } }

/** `x.test.ts` runs in Node or, under src/, in jsdom; `x.browser.test.tsx` runs in Chromium. */
export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'service',
          environment: 'node',
          // Loads the service once for each worker, not for each file.
          isolate: false,
          include: ['{service,samples,tools}/**/*.test.ts'],
          // Otherwise each thread that the service starts compiles all of its code again.
          env: { NODE_COMPILE_CACHE: `${import.meta.dirname}/.cache/compiled` },
          ...patience,
        },
      },
      {
        define,
        plugins: [react()],
        test: {
          name: 'client',
          environment: 'jsdom',
          // Creates jsdom once for each worker, not for each file, which takes a quarter of the time.
          pool: 'vmThreads',
          setupFiles: ['tools/browserGlobals.ts'],
          include: ['src/**/*.test.{ts,tsx}'],
          exclude: ['src/**/*.browser.test.tsx'],
          ...patience,
          restoreMocks: true,
          unstubGlobals: true,
          unstubEnvs: true,
        },
      },
      {
        define,
        plugins: [react(), tailwindcss(), sandboxBootstrap()],
        // Dependencies discovered during a test would be optimised then and reload the page.
        optimizeDeps: { entries: ['src/**/*.browser.test.tsx'], include: ['react-dom/client'] },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.test.tsx'],
          // After the others and with few workers: among a dozen a single click takes seconds.
          sequence: { groupOrder: 1 },
          maxWorkers: 4,
          ...patience,
          // A busy machine delays timers, and a click then comes too early.
          retry: 1,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: chromiumLaunch() }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
})
