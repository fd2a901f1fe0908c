import { defineConfig } from '@playwright/test'
import { chromiumLaunch } from './tools/chromium.ts'

const wide = { viewport: { width: 1280, height: 800 } }
const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }

/** Each worker runs a service of its own (e2e/fixtures.ts), so journeys never see each other's accounts. */
export default defineConfig({
  testDir: 'e2e',
  outputDir: '.cache/journeys',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: 4,
  // The limit is for what hangs, not for busy machines.
  timeout: 90_000,
  reporter: 'list',
  use: {
    launchOptions: chromiumLaunch(),
    // To film every journey takes the processor that the journeys need. Their steps still show the page.
    trace: { mode: 'retain-on-failure', screenshots: false },
    locale: 'en-US',
  },
  projects: [
    { name: 'wide', use: wide },
    { name: 'phone', use: phone },
  ],
})
