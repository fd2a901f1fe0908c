import { join } from 'node:path'
import { type HtmlTagDescriptor, loadEnv, type Plugin } from 'vite'
import { bundleScript } from './bundleScript.ts'

const folder = join(import.meta.dirname, '../src/boot/inlineScripts')

/** Preconnects to the origins that every visit needs. */
function preconnections(): HtmlTagDescriptor[] {
  const { VITE_API_ORIGIN, VITE_EMOJI_PICTURES } = loadEnv('production', process.cwd())
  return [VITE_API_ORIGIN, VITE_EMOJI_PICTURES].flatMap((address) =>
    address ? [{ tag: 'link', attrs: { rel: 'preconnect', href: new URL(address).origin } }] : [],
  )
}

/** Inlines the scripts that start the first requests in place of `<script data-page-script="name"></script>`. */
export function pageScripts(define: Record<string, string>): Plugin {
  return {
    name: 'quenzo-page-scripts',
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        const places = [...html.matchAll(/<script data-page-script="(\w+)"><\/script>/g)]
        const scripts = await Promise.all(
          places.map(([, name = '']) => bundleScript(join(folder, `${name}.ts`), 'iife', define)),
        )
        const page = places.reduce(
          (text, [place], index) => text.replace(place, () => `<script>${scripts[index]}</script>`),
          html,
        )
        return { html: page, tags: preconnections() }
      },
    },
  }
}
