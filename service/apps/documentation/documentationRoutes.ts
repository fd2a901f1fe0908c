import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import { answerMessage, type Handler } from '../../http/answers.ts'

const pages = [
  'extensions-quick-start',
  'extensions-worker-sdk',
  'extensions-custom-view',
  'extensions-publishing',
  'extensions-webhooks',
]

const readPage = (name: string) => readFileSync(join(import.meta.dirname, `${name}.md`), 'utf8')

/** All of it, for AI assistants. */
export const appDocumentation = () => pages.map(readPage).join('\n')

const style = `
:root { --text: #1f1d1a; --ground: #fff; --link: #8e7300; --code: #f4f2ee; --line: #e5e2db; color-scheme: light dark }
@media (prefers-color-scheme: dark) {
  :root { --text: #f1efea; --ground: #161513; --link: #ffe45c; --code: #242320; --line: #34322e }
}
body { max-width: 44rem; margin: 0 auto; padding: 2rem 1rem 4rem; font: 1rem/1.6 ui-sans-serif, system-ui, sans-serif;
  color: var(--text); background: var(--ground) }
nav { display: flex; flex-wrap: wrap; gap: .25rem 1.25rem; margin-bottom: 2rem; font-size: .875rem }
a { color: var(--link) }
a[aria-current] { color: inherit; font-weight: 600; text-decoration: none }
h1 { font-size: 1.75rem; letter-spacing: -.02em } h2 { margin-top: 2rem; font-size: 1.125rem }
code, pre { border-radius: 6px; background: var(--code); font-size: .875rem }
code { padding: .125rem .3rem; overflow-wrap: break-word } pre { padding: .875rem 1rem; overflow-x: auto } pre code { padding: 0 }
table { display: block; overflow-x: auto; border-collapse: collapse; font-size: .875rem }
td, th { padding: .5rem .75rem .5rem 0; border-bottom: 1px solid var(--line); text-align: left; vertical-align: top }
`

const titleOf = (text: string) => /^# (.+)/.exec(text)?.[1] ?? ''

function renderPage(name: string): string {
  const text = readPage(name)
  const links = pages.map((page) => {
    const current = page === name ? ' aria-current="page"' : ''
    return `<a href="/docs/${page}"${current}>${titleOf(readPage(page))}</a>`
  })
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${titleOf(text)} · Quenzo</title>
<style>${style}</style>
<nav><a href="/apps/developer">Quenzo</a>${links.join('')}</nav>
<main>${micromark(text, { extensions: [gfm()], htmlExtensions: [gfmHtml()] })}</main>
</html>`
}

/** Short pages for people who make Apps. */
export const documentationRoutes: Handler = (_, response, url) => {
  const name = pages.find((page) => url.pathname === `/docs/${page}`)
  if (!name) return answerMessage(response, 404, 'Not found')
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(renderPage(name))
}
