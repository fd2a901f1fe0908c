import { defineConfig } from '@playwright/test'
import { chromiumLaunch } from './tools/chromium.ts'

const wide = { viewport: { width: 1280, height: 800 } }
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }

/** Each worker has its own service (e2e/fixtures.ts), so that journeys don't share accounts. */
export default defineConfig({
  testDir: 'e2e',
  outputDir: '.cache/journeys',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // They mostly wait for animations and answers. The unit tests run beside them.
  workers: '75%',
  // A busy machine delays timers, and a press or pull then comes before the page is ready.
  retries: 1,
  // Generous, so that only hanging journeys fail, not slow machines.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  reporter: 'list',
  use: {
    launchOptions: chromiumLaunch(),
    // Recording every journey takes a tenth of the time. The trace of a second try still has DOM snapshots.
    trace: { mode: 'on-first-retry', screenshots: false },
    locale: 'en-US',
    // Otherwise each journey compiles the client anew, which takes a fifth of the time. The storage is emptied.
    reuseContext: true,
    // Requests escape `page.route` if it is called while the service worker takes over the page.
    serviceWorkers: 'block',
    // A click on something that never comes would otherwise take the time of the whole journey.
    actionTimeout: 60_000,
  },
  // A journey runs in a wide window. Where phones differ, its tag says so: `@phone` adds them, `@phone-only` is for those
  // that only phones have.
  projects: [
    { name: 'wide', use: wide, grepInvert: /@phone-only/ },
    { name: 'phone', use: phone, grep: /@phone/ },
  ],
})
