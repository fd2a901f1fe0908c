import { getInstanceByDom } from 'echarts'
import { beforeAll, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import '../ui/styles.css'
import { initTranslations } from '../texts/translations.ts'
import { ThemeProvider } from '../ui/controls/theme/ThemeProvider.tsx'
import { MarkdownRender } from './MarkdownRender.tsx'
import { loadMathPlugins } from './math/loadMathPlugins.ts'

declare global {
  interface Window {
    hacked?: string
  }
}

beforeAll(async () => {
  await initTranslations()
})

const attack = (name: string) => `window.hacked='${name}'`

const hostile = [
  `<img src="x" onerror="${attack('picture')}">`,
  `![" onerror="${attack('alt')}](x)`,
  `![<a title="x" onerror="${attack('html in alt')}">](x)`,
  `<script>${attack('script')}</script>`,
  `<svg onload="${attack('svg')}"><script>${attack('svg script')}</script><a href="javascript:${attack('svg link')}">svg</a></svg>`,
  `<math><mtext><table><mglyph><style><img src=x onerror="${attack('mixed parsing')}"></style></mglyph></table></mtext></math>`,
  `<iframe srcdoc="<script>parent.hacked='frame'</script>"></iframe>`,
  `<object data="javascript:${attack('object')}"></object>`,
  `<form action="javascript:${attack('form')}"><button>send</button><input autofocus onfocus="${attack('focus')}"></form>`,
  `<details open ontoggle="${attack('toggle')}"><summary>s</summary></details>`,
  `<a href="javascript:${attack('link')}">one</a>`,
  `<a href="java&#10;script:${attack('broken link')}">two</a>`,
  `[three](javascript:${attack('markdown link')})`,
  `[four](data:text/html,<script>${attack('data')}</script>)`,
  `<video src="javascript:${attack('video')}" onerror="${attack('video error')}"></video>`,
  `<file src="javascript:${attack('file')}" name="file" />`,
  `<media_embed src="javascript:${attack('embed')}" />`,
  `<callout icon="<img src=x onerror=${attack('icon')}>" backgroundColor="red; position: fixed; inset: 0">c</callout>`,
  `<app-block fallbackTitle="<img src=x onerror=${attack('app')}>" />`,
  `$\\href{javascript:${attack('formula')}}{five}$ $\\htmlStyle{position: fixed; inset: 0}{six}$`,
  '$\\includegraphics[height=50em]{https://x.y/z.png}$ $\\rule{9999em}{9999em}$ $\\kern{-500em}{seven}$',
  '<span style="position: fixed; inset: 0; z-index: 9999; background: url(https://x.y/z); font-size: 9999px">cover</span>',
  '<div class="fixed inset-0 z-50 bg-danger" id="root">class</div>',
  '<style>body { display: none }</style><link rel="stylesheet" href="https://x.y/z.css"><base href="https://x.y/">',
  `\`\`\`mermaid\nflowchart LR\n  A["<img src=x onerror=${attack('diagram')}>"]\n  click A "javascript:${attack('diagram link')}"\n\`\`\``,
  `\`\`\`mindmap\n# <img src=x onerror="${attack('map')}">\n- [a](javascript:${attack('map link')})\n\`\`\``,
  `\`\`\`echarts\n{"toolbox":{"feature":{"dataView":{}}},"title":{"text":"t","link":"javascript:${attack('chart')}"}}\n\`\`\``,
]

test('a hostile note runs no scripts, links nowhere and does not overflow', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null)
  const { container } = await render(
    <ThemeProvider>
      <div style={{ margin: 100, width: 400 }}>
        <MarkdownRender content={hostile.join('\n\n')} />
      </div>
    </ThemeProvider>,
  )
  const note = container.querySelector<HTMLElement>('.content')
  if (!note) throw new Error('no note')
  for (const placeholder of note.querySelectorAll('.source-placeholder')) placeholder.scrollIntoView()
  await expect.poll(() => note.querySelector('.diagram img, [data-markdown-feature-fallback]')).toBeTruthy()
  await expect.poll(() => note.querySelector('.mind-map')?.textContent).toContain('onerror')
  await expect.poll(() => note.querySelector('.formula')).toBeTruthy()

  const elements = Array.from(note.querySelectorAll('*'))
  const attributes = elements.flatMap((element) => Array.from(element.attributes))
  expect(attributes.filter(({ name }) => name.startsWith('on'))).toEqual([])
  const addresses = attributes.filter(({ name }) =>
    /^(?:href|src|action|data|formaction|xlink:href)$/.test(name),
  )
  expect(
    addresses
      .map(({ value }) => value)
      .filter((value) => !/^(?:https?:|\/all\?|data:image\/|\/image-fallback\.svg$)/.test(value)),
  ).toEqual([])
  expect(note.querySelector('script, iframe, object, form, link, base, [id="root"]')).toBeNull()
  expect(elements.filter((element) => getComputedStyle(element).position === 'fixed')).toEqual([])

  for (const link of note.querySelectorAll('a')) {
    link.addEventListener('click', (event) => event.preventDefault())
    link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(window.hacked).toBeUndefined()

  // Nothing covers the page around the note.
  const { left, top } = note.getBoundingClientRect()
  for (const [x, y] of [
    [left - 40, Math.max(top + 20, 20)],
    [left + 460, 300],
    [left - 40, 600],
  ]) {
    expect(note.contains(document.elementFromPoint(x ?? 0, y ?? 0))).toBe(false)
  }
})

async function show(content: string) {
  const { container } = await render(
    <ThemeProvider>
      <MarkdownRender content={content} />
    </ThemeProvider>,
  )
  return container
}

const block = (language: string, source: string) => `\`\`\`${language}\n${source}\n\`\`\``

async function showChart(options: unknown) {
  const note = await show(block('echarts', JSON.stringify(options)))
  return vi.waitUntil(
    () => {
      const surface = note.querySelector<HTMLElement>('.chart')
      return surface && getInstanceByDom(surface)
    },
    { timeout: 60_000 },
  )
}

const pie = { type: 'pie', data: [1], tooltip: { formatter: `<img src=x onerror="${attack('tooltip')}">` } }
const asHtml = { renderMode: 'html' }

test.each([
  { series: [pie] },
  ...[asHtml, [[]], [[asHtml]], [null, asHtml], true, 'a'].map((tooltip) => ({ tooltip, series: [pie] })),
  { baseOption: { tooltip: [[]], series: [pie] } },
  { timeline: { data: ['a'] }, series: [pie], options: [{ tooltip: [[]] }] },
  { series: [pie], media: [{ option: { tooltip: [[]] } }] },
])('the tooltip of a chart is never HTML: %j', async (options) => {
  const chart = await showChart(options)
  chart.dispatchAction({ type: 'showTip', seriesIndex: 0, dataIndex: 0 })
  expect(document.querySelector('img[onerror]')).toBeNull()
})

const signIn = '/api/auth/verify-email?token=a'

test('images and players never request account URLs', async () => {
  const note = await show(
    `![](${signIn}) ![](/x/../api/auth/verify-email) ![](/%61pi//auth/verify-email) ![](/a.png)\n\n<video src="${signIn}" />`,
  )
  expect(Array.from(note.querySelectorAll('img, video'), (shown) => shown.getAttribute('src'))).toEqual([
    `${location.origin}/a.png`,
  ])
})

test('the same applies to images in charts', async () => {
  const load = vi.spyOn(HTMLImageElement.prototype, 'src', 'set')
  await showChart({ graphic: [signIn, '/chart.png'].map((image) => ({ type: 'image', style: { image } })) })
  await expect.poll(() => load.mock.calls).toEqual([[`${location.origin}/chart.png`]])
  expect(load.mock.contexts).toMatchObject([{ referrerPolicy: 'no-referrer' }])
  load.mockRestore()
})

test('the same applies to links and images in mind maps', async () => {
  const note = await show(
    block('mindmap', `# a\n- [b](ms-msdt:x) [c](https://x.y/)\n- d ![](${signIn}) ![](/a.png)`),
  )
  await expect.poll(() => note.querySelector('.mind-map img')).toBeTruthy()
  expect(Array.from(note.querySelectorAll('[href]'), (link) => link.getAttribute('href'))).toEqual([
    'https://x.y/',
  ])
  expect([...note.querySelectorAll('img')]).toMatchObject([
    { src: `${location.origin}/a.png`, referrerPolicy: 'no-referrer' },
  ])
})

test.each([
  ['long', '- a\n'.repeat(6000)],
  ['deep', `${'- '.repeat(30)}a\n`.repeat(200)],
])('a mind map that is too %s is shown as source', async (_, outline) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const note = await show(block('mindmap', outline))
  await expect.poll(() => note.querySelector('[data-markdown-feature-fallback]')).toBeTruthy()
})

test.each([
  ['tables of contents', '<toc />\n# a\n'.repeat(300), 2000],
  ['formulas', `$\\def\\a{${'x+'.repeat(20)}}${'\\a'.repeat(25)}$\n\n`.repeat(150), 200_000],
])('many %s do not blow up a note', async (_, content, mostElements) => {
  await loadMathPlugins()
  expect((await show(content)).querySelectorAll('*').length).toBeLessThan(mostElements)
})
