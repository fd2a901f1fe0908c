// Draws the logo files in public/ from mark.svg. Run it after a change of the mark; its results are committed.
// The word is set in Inter (Debian: fonts-inter).
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { chromiumLaunch } from '../chromium.ts'

const mark = readFileSync(join(import.meta.dirname, 'mark.svg'), 'utf8')
const bleeding = mark.replace('rx="120"', 'rx="0"')

const browser = await chromium.launch(chromiumLaunch())
const page = await browser.newPage()

async function draw(body: string, width: number, height: number): Promise<Buffer> {
  await page.setViewportSize({ width, height })
  await page.setContent(
    `<style>body{margin:0;display:flex;height:100vh}svg{display:block;height:100%}</style>${body}`,
  )
  return page.screenshot({ omitBackground: true })
}

const titled = (colour: string) =>
  draw(
    `<div style="display:flex;align-items:center;gap:26px;font:600 92px Inter;letter-spacing:-0.035em;color:${colour}">
      <div style="height:104px">${mark}</div>Quenzo</div>`,
    472,
    120,
  )

/** An icon file may hold a PNG as it is, behind a header of 22 bytes. */
function iconFile(png: Buffer, size: number): Buffer {
  const header = Buffer.alloc(22)
  header.writeUInt16LE(1, 2)
  header.writeUInt16LE(1, 4)
  header.writeUInt8(size, 6)
  header.writeUInt8(size, 7)
  header.writeUInt16LE(1, 10)
  header.writeUInt16LE(32, 12)
  header.writeUInt32LE(png.length, 14)
  header.writeUInt32LE(22, 18)
  return Buffer.concat([header, png])
}

const files = {
  'logo.png': await draw(mark, 192, 192),
  'logo-light-title.png': await titled('#1f1d1a'),
  'logo-dark-title.png': await titled('#f1efea'),
  'favicon.ico': iconFile(await draw(mark, 48, 48), 48),
  'icons/apple-touch-icon.png': await draw(bleeding, 180, 180),
  'icons/Square89x89Logo.png': await draw(mark, 89, 89),
  'icons/icon-192.png': await draw(mark, 192, 192),
  'icons/icon-512.png': await draw(mark, 512, 512),
  'icons/icon-maskable-512.png': await draw(bleeding, 512, 512),
}
for (const [name, bytes] of Object.entries(files)) writeFileSync(join('public', name), bytes)
await browser.close()
