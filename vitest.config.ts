import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { chromiumLaunch } from './tools/chromium.ts'

const define = { __BUILD_ID__: JSON.stringify('test') }

/** Most tests take milliseconds. The limit is for those that hang, not for busy machines. */
const testTimeout = 120_000

/** `x.test.ts` runs in Node or, under src/, in a simulated page; `x.browser.test.tsx` runs in Chromium. */
export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'service',
          environment: 'node',
          include: ['{service,tools}/**/*.test.ts'],
          testTimeout,
        },
      },
      {
        define,
        plugins: [react()],
        test: {
          name: 'client',
          environment: 'jsdom',
          include: ['src/**/*.test.{ts,tsx}'],
          exclude: ['src/**/*.browser.test.tsx'],
          testTimeout,
          restoreMocks: true,
          unstubGlobals: true,
        },
      },
      {
        define,
        plugins: [react(), tailwindcss()],
        // Packages found only while a test runs are prepared then, and the page reloads in the middle of it.
        optimizeDeps: { entries: ['src/**/*.browser.test.tsx'], include: ['react-dom/client'] },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.test.tsx'],
          // After the others, and few at a time: among a dozen workers a single click takes seconds.
          sequence: { groupOrder: 1 },
          maxWorkers: 4,
          testTimeout,
          expect: { poll: { timeout: 10_000 } },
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
