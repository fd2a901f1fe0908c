import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { bundleScript } from '../../tools/bundleScript.ts'

const script = /<script src="([^"]+)"><\/script>/g
const style = /<link rel="stylesheet" href="([^"]+)" \/>/g

/** Puts the scripts and styles of a page into it, because a view can load nothing. */
export async function inlineSources(html: string, folder: string): Promise<string> {
  const left = html
    .replace(script, '')
    .replace(style, '')
    .match(/<script\b[^>]*\ssrc=[^>]*>|<link\b[^>]*stylesheet[^>]*>/i)
  if (left) {
    const known = '<script src="…"></script> or <link rel="stylesheet" href="…" />'
    throw new Error(`A view can load nothing. To build this into it, write ${left[0]} as ${known}`)
  }
  const scripts = await Promise.all(
    [...html.matchAll(script)].map(([, path = '']) => bundleScript(join(folder, path), 'iife')),
  )
  return html
    .replace(script, () => `<script>${scripts.shift()?.replaceAll('</script', '<\\/script')}</script>`)
    .replace(style, (_, path) => `<style>\n${readFileSync(join(folder, path), 'utf8')}</style>`)
}
