import { type ComponentProps, useState } from 'react'
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { cleanup, render } from 'vitest-browser-react'
import '../ui/styles.css'
import { initTranslations } from '../texts/translations.ts'
import { registerNavigate } from '../transport/navigate.ts'
import { ThemeProvider } from '../ui/controls/theme/ThemeProvider.tsx'
import { MarkdownRender, StreamingCodeBlock } from './MarkdownRender.tsx'
import { openFolds } from './openFolds.ts'

beforeAll(async () => {
  await initTranslations()
})

async function show(content: string, rest?: ComponentProps<typeof MarkdownRender>) {
  const { container } = await render(
    <ThemeProvider>
      <MarkdownRender content={content} {...rest} />
    </ThemeProvider>,
  )
  const note = container.querySelector<HTMLElement>('.content')
  if (!note) throw new Error('no note')
  return note
}

/** The elements and the text of a note, without attributes. */
const elementsOf = ({ innerHTML }: Element) => innerHTML.replace(/<(\w+)[^>]*>/g, '<$1>').replace(/\n/g, ' ')

const table = '| a | b |\n|---|---|\n'

test.each([
  ['an escaped "#", which begins no tag', 'bug \\#12', '<p>bug <span>#</span>12</p>'],
  ['indented lines', '&#x20; a:\\\n&#x20;   b', '<p>&nbsp;&nbsp;a:<br> &nbsp;&nbsp;&nbsp;&nbsp;b</p>'],
  [
    'chords in columns',
    'Am    **F**   #C  `a  b`\n   Dm',
    '<p>Am&nbsp;&nbsp;&nbsp; <strong>F</strong>&nbsp;&nbsp; <a><span>#C</span></a>&nbsp; <code>a  b</code> Dm</p>',
  ],
  ['paragraphs', 'one\ntwo  \nthree\n\nfour', '<p>one two<br> three</p><p>four</p>'],
  [
    'marks',
    '**a** _b_ ~~c~~ `<d>`',
    '<p><strong>a</strong> <em>b</em> <del>c</del> <code>&lt;d&gt;</code></p>',
  ],
  ['headings', '# a #b\n\nc\n===', '<h1>a #b</h1><h1>c</h1>'],
  ['lists', '- a\n  1. b\n- #c', '<ul><li>a <ol><li>b</li></ol></li><li>#c</li></ul>'],
  ['a list that starts at 3', '3. a', '<ol><li>a</li></ol>'],
  ['a quote', '> a\n> > b', '<blockquote><p>a</p><blockquote><p>b</p></blockquote></blockquote>'],
  ['tags', 'see #work/plan, now', '<p>see <a><span>#work/plan</span></a>, now</p>'],
  ['no tags in links and code', '[#a](https://x.y) b `#c`', '<p><a>#a</a> b <code>#c</code></p>'],
  ['a linked picture', '[![a](/b.png)](https://x.y)', '<p><a><img></a></p>'],
  ['links in text', 'at https://x.y/z', '<p>at <a>https://x.y/z</a></p>'],
  ['an unlinked URL', 'me<!--quenzo-unlinked-->@x.y', '<p>me@x.y</p>'],
  [
    'a table',
    `${table}| 1 | **2** |`,
    '<div><table><thead><tr><th>a</th><th>b</th></tr></thead><tbody><tr><td>1</td><td><strong>2</strong></td></tr></tbody></table></div>',
  ],
  [
    'a table of one row',
    table,
    '<div><table><thead><tr><th>a</th><th>b</th></tr></thead><tbody></tbody></table></div>',
  ],
  [
    'an HTML table with two rows in its head',
    '<table><thead><tr><th>a</th></tr><tr><th>b</th></tr></thead><tbody><tr><td>c</td></tr></tbody></table>',
    '<div><table><thead><tr><th>a</th></tr><tr><th>b</th></tr></thead><tbody><tr><td>c</td></tr></tbody></table></div>',
  ],
  [
    'a link on a line of its own',
    '[the **new** plan](https://x.y)',
    '<a><span><svg><path></path></svg></span><span>the <strong>new</strong> plan</span><small>x.y</small></a>',
  ],
  ['front matter', '---\ntitle: a\n---\nb', '<p>b</p>'],
  [
    'marks of the editor',
    '<u>a **b**</u> <mark>c</mark> <kbd>d</kbd> <sub>e</sub><sup>f</sup>',
    '<p><u>a <strong>b</strong></u> <mark>c</mark> <kbd>d</kbd> <sub>e</sub><sup>f</sup></p>',
  ],
  [
    'a callout with Markdown in it',
    '<callout icon="x">\n  a #b\n\n  - c\n</callout>\nd',
    '<div><span>x</span><div><p>a <a><span>#b</span></a></p><ul><li>c</li></ul></div></div><p>d</p>',
  ],
  [
    'columns',
    '<column_group>\n  <column width="50%">\n    a\n  </column>\n  <column>\n    **b**\n  </column>\n</column_group>',
    '<div><div><p>a</p></div><div><p><strong>b</strong></p></div></div>',
  ],
  [
    'self-closing elements',
    '<video src="/a.mp4" />\n\nb <date value="1999-01-02" /> c',
    '<div><video></video></div><p>b <time>January 2, 1999</time> c</p>',
  ],
  [
    'unclosed elements',
    '<audio src="/a.mp3">\n\nb\n\n<video src="/a.mp4">\nc',
    '<div><audio></audio></div><p>b</p><div><video></video></div><p>c</p>',
  ],
  [
    "an App's content",
    '<app-block appId="a" fallbackTitle="b" fallbackSummary="c" />',
    '<div><small>App content</small><strong>b</strong><span>c</span></div>',
  ],
  ['a drawing', '<excalidraw data="{}" />', '<div><small>Drawing</small></div>'],
  [
    'spaces at the edge of a mark',
    '<u>**a** </u>b<span> </span>c',
    '<p><u><strong>a</strong> </u>b<span> </span>c</p>',
  ],
  ['a toggle', '<toggle>a #b</toggle>', '<p>a <a><span>#b</span></a></p>'],
  [
    'what toggles hold',
    '<toggle>a</toggle>\n\nb\n\n<toggle>c</toggle>\n\nd\n\n<!-- /toggle -->\n\n<!-- /toggle -->\n\ne',
    '<details><summary><p>a</p></summary><div><p>b</p><details><summary><p>c</p></summary><div><p>d</p></div></details></div></details><p>e</p>',
  ],
  [
    'a table of contents',
    '<toc />\n\n# a\n\n## b',
    '<nav><button>a</button><button>b</button></nav><h1>a</h1><h2>b</h2>',
  ],
  ['an unfinished tag', 'a <div class="x\n\nb', '<p>a &lt;div class="x</p><p>b</p>'],
  [
    'HTML of other programs',
    '<div align="center">a <b>b</b></div>\n\n<details>\n<summary>c</summary>\n\n**d**\n\n</details>',
    '<div>a <b>b</b></div><details><summary>c</summary><p><strong>d</strong></p></details>',
  ],
  [
    'hidden HTML',
    'a<script>b()</script><style>c{}</style><svg><text>d</text></svg> <form>e</form>',
    '<p>a</p><p>e</p>',
  ],
])('shows %s', async (_, markdown, elements) => {
  expect(elementsOf(await show(markdown))).toBe(elements)
})

test('shows alignment, indentation and the looks of tables', async () => {
  const note = await show(
    [
      '<!-- layout {"align":"center"} -->\n\n# Title',
      '<!-- layout {"align":"right","indent":2} -->\n\ntext',
      '<!-- layout {"items":{"0":"center","2":"right"}} -->\n\n- a\n  - b\n\n1. c',
      '<!-- layout {"columns":[200],"cells":[{"rows":2,"background":"#ff0000","open":["top"],"at":[[0,0]]}]} -->',
      '| d | e |\n| --- | --- |\n|  | f |',
      '<!-- layout {"cells":[{"columns":2,"at":[[0,0]]}]} -->\n\n| g | h |\n| --- | --- |\n| i | j |',
      '<!-- layout {"indent":2,"position":"fixed"} -->\n\nlast',
    ].join('\n\n'),
  )
  const styleOf = (text: string) => {
    const element = [...note.querySelectorAll('h1, p, li, td, th')].find(
      ({ firstChild }) => firstChild?.textContent?.trim() === text,
    )
    if (!element) throw new Error(`no ${text}`)
    return getComputedStyle(element)
  }
  const places = ['Title', 'text', 'a', 'b', 'c', 'last'].map((text) => styleOf(text).textAlign)
  expect(places).toEqual(['center', 'right', 'center', 'start', 'right', 'start'])
  const leftOf = (text: string) =>
    page.getByText(text, { exact: true }).element().getBoundingClientRect().left
  expect(leftOf('text') - leftOf('last')).toBe(48)
  const { backgroundColor, width, borderTopStyle } = styleOf('d')
  expect([backgroundColor, borderTopStyle]).toEqual(['rgb(255, 0, 0)', 'hidden'])
  expect(Number.parseFloat(width)).toBeGreaterThan(150)
  expect(leftOf('f')).toBe(leftOf('e'))
  expect(leftOf('h'), 'a cell with text is not covered').toBe(leftOf('j'))
})

test('"Tomorrow" becomes "Today" at midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: new Date(2024, 5, 30, 23, 59) })
  onTestFinished(() => void vi.useRealTimers())
  const note = await show('<date value="2024-07-01" />')
  expect(note.textContent).toBe('Tomorrow')
  vi.advanceTimersByTime(60_000)
  await expect.poll(() => note.textContent).toBe('Today')
})

test('the table of contents omits hidden headings', async () => {
  const note = await show('<toc />\n\n# a[^1]\n\n[^1]: b')
  expect(note.querySelectorAll('nav button')).toHaveLength(1)
})

/** A note whose text changes when its tasks are ticked. */
function Note({ text, onChange }: { text: string; onChange: (text: string) => void }) {
  const [content, setContent] = useState(text)
  const change = (changed: string) => {
    setContent(changed)
    onChange(changed)
  }
  return (
    <ThemeProvider>
      <MarkdownRender content={content} onChange={change} />
    </ThemeProvider>
  )
}

test('checks the task that was clicked, and its subtasks', async () => {
  const text = [
    '```',
    '- [ ] buy',
    '```',
    '- [ ] buy milk',
    '- [ ] buy',
    '- [ ] _party_',
    '  - [x] cups',
    '  - [ ] $5 `[ ]`',
  ]
  const onChange = vi.fn()
  await render(<Note text={text.join('\n')} onChange={onChange} />)
  const task = (name: string) => page.getByRole('checkbox', { name, exact: true })
  const lines = () => onChange.mock.lastCall?.[0].split('\n').slice(3)

  await task('buy').click()
  expect(lines()).toEqual(['- [ ] buy milk', '- [x] buy', ...text.slice(5)])
  // Otherwise keyboard users would lose their position.
  await expect.element(task('buy')).toHaveFocus()

  await expect.element(task('party')).toBePartiallyChecked()
  await task('party').click()
  expect(lines().slice(2)).toEqual(['- [x] _party_', '  - [x] cups', '  - [x] $5 `[ ]`'])
  await task('party').click()
  expect(lines().slice(2)).toEqual(['- [ ] _party_', '  - [ ] cups', '  - [ ] $5 `[ ]`'])
})

test('an item beside tasks keeps its mark', async () => {
  await show('- plain\n- [ ] task')
  const marks = page
    .getByRole('listitem')
    .elements()
    .map((item) => getComputedStyle(item).listStyleType)
  expect(marks).toEqual(['disc', 'none'])
})

test('tasks of a shared note are read-only', async () => {
  const onChange = vi.fn()
  await show('- [x] a', { onChange, isShareMode: true })
  await page.getByRole('checkbox').click({ force: true })
  expect(onChange).not.toHaveBeenCalled()
  await expect.element(page.getByRole('checkbox')).toBeChecked()
})

test('a hashtag links to its notes', async () => {
  const navigate = vi.fn()
  registerNavigate(navigate)
  await show('#work/plan')
  await page.getByRole('link', { name: '#work/plan' }).click()
  expect(navigate).toHaveBeenCalledWith('/all?searchText=%23work%2Fplan')
})

test('a link to another note opens on this page', async () => {
  const navigate = vi.fn()
  registerNavigate(navigate)
  await show(`See [the plan](${window.location.origin}/detail?id=plan)`)
  await page.getByRole('link', { name: 'the plan' }).click()
  expect(navigate).toHaveBeenCalledWith('/detail?id=plan')
})

test('what a toggle holds is on paper, and its headings are found from the contents', async () => {
  await show('<toc />\n\n<toggle>a</toggle>\n\n# b\n\n<!-- /toggle -->')
  const heading = page.getByRole('heading', { name: 'b', includeHidden: true })
  await expect.element(heading).not.toBeVisible()
  window.dispatchEvent(new Event('beforeprint'))
  await expect.element(heading).toBeVisible()
  window.dispatchEvent(new Event('afterprint'))
  await expect.element(heading).not.toBeVisible()
  await page.getByRole('button', { name: 'b' }).click()
  await expect.element(heading).toBeVisible()
})

test('long tables are paginated, and empty ones say so', async () => {
  const rows = Array.from({ length: 25 }, (_, index) => `| row ${index + 1} | |`).join('\n')
  const note = await show(`${table}${rows}\n\n${table.replace(/\w/g, ' ')}`)
  const shownRows = () => [...note.querySelectorAll('tbody tr')].filter((row) => row.checkVisibility())
  expect(shownRows()).toHaveLength(10 + 1)
  const [first] = shownRows()
  openFolds(page.getByText('row 25').element())
  expect(shownRows()).toHaveLength(11 + 1)
  await page.getByRole('button', { name: 'Next page' }).click()
  expect(shownRows()).toHaveLength(10 + 1)
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect.element(page.getByText('row 25')).toBeVisible()
  expect(shownRows()).toHaveLength(5 + 1)
  // Its pictures would load again, and its folds close.
  expect(first?.isConnected).toBe(true)
  await expect
    .element(page.getByRole('table', { name: 'Empty table' }))
    .toHaveTextContent('No DataNo data available')
})

const block = (language: string, source: string) => `\`\`\`${language}\n${source}\n\`\`\``

test('renders formulas, code, diagrams, mind maps and charts when they scroll into view', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const note = await show(
    [
      'costs $x^2$',
      block('js', 'const a = 1'),
      block('mermaid', 'flowchart LR\n A --> B'),
      block('mermaid', 'flowchart LR\n A -->'),
      block('mindmap', '# One\n- <b>two</b>'),
      block('echarts', '{"xAxis":{"data":["a"]},"yAxis":{},"series":[{"type":"bar","data":[1]}]}'),
      block('echarts', '{"a": 1,}'),
    ].join('\n\n'),
  )
  await expect.element(page.getByRole('img', { name: 'x^2' })).toBeVisible()
  await expect.poll(() => note.querySelector('.hljs-keyword')?.textContent).toBe('const')
  await expect.element(page.getByRole('img', { name: 'flowchart LR A --> B' })).toBeVisible()
  await expect.poll(() => note.querySelector('.mind-map')?.textContent).toContain('<b>two</b>')
  note.querySelector('.mind-map')?.scrollIntoView()
  for (const source of note.querySelectorAll('.source-placeholder')) source.scrollIntoView()
  await expect.poll(() => note.querySelector('.chart canvas')).toBeTruthy()
  await expect
    .poll(() =>
      Array.from(note.querySelectorAll('[data-markdown-feature-fallback]'), (source) =>
        source.textContent?.trim(),
      ),
    )
    .toEqual(['flowchart LR\n A -->', '{"a": 1,}'])
})

/** Simulates endless scrolling by freezing the clock. Returns a function that stops it. */
function keepScrolling() {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  document.dispatchEvent(new WheelEvent('wheel', { deltaY: 400 }))
  const stop = () => clock.mockRestore()
  onTestFinished(stop)
  return stop
}

const aSecond = () => new Promise((resolve) => setTimeout(resolve, 1000))

test('of the diagrams that users scroll past, only the one at which they stop is drawn', async () => {
  const stop = keepScrolling()
  const note = await show(
    [block('mindmap', '# Passed'), 'far\n\n'.repeat(100), block('mindmap', '# Reached')].join('\n\n'),
  )
  onTestFinished(() => window.scrollTo(0, 0))
  const sources = () => Array.from(note.querySelectorAll('pre'), ({ textContent }) => textContent?.trim())
  for (const source of note.querySelectorAll('pre')) {
    source.scrollIntoView()
    await aSecond()
  }
  expect(sources()).toEqual(['# Passed', '# Reached'])
  stop()
  await expect.poll(sources).toEqual(['# Passed'])
})

test.each([
  { language: 'mindmap', source: '# a\n- b', drawn: '.mind-map g' },
  { language: 'echarts', source: '{"title":{"text":"a"}}', drawn: '.chart canvas' },
])(
  '$language that mounts again while scrolling keeps its height and is drawn later',
  async ({ language, source, drawn }) => {
    const first = await show(block(language, source))
    await expect.poll(() => first.querySelector(drawn)).toBeTruthy()
    const { clientHeight } = first
    await cleanup()

    const stop = keepScrolling()
    const note = await show(block(language, source))
    await aSecond()
    expect(note.querySelector(drawn)).toBeNull()
    expect(note.clientHeight).toBe(clientHeight)
    stop()
    await expect.poll(() => note.querySelector(drawn)).toBeTruthy()
  },
)

test('streamed text is plain Markdown', async () => {
  const { container } = await render(<StreamingCodeBlock markdown={'**a** #b <b>c</b>\n\n```mermaid\nd'} />)
  expect(container.querySelector('p')?.innerHTML).toBe('<strong>a</strong> #b &lt;b&gt;c&lt;/b&gt;')
  expect(container.querySelector('pre')?.textContent).toBe('d')
})

test('streamed code is shown at once and stays highlighted', async () => {
  const streamed = (code: string) => <StreamingCodeBlock markdown={`\`\`\`rust\n${code}`} />
  const { container, rerender } = await render(streamed('fn first() {}'))
  const keywords = () => container.querySelectorAll('.hljs-keyword').length
  await expect.poll(keywords).toBe(1)
  await rerender(streamed('fn first() {}\nfn second() {}'))
  expect(container.querySelector('code')?.textContent).toBe('fn first() {}\nfn second() {}')
  expect(keywords()).toBeGreaterThan(0)
  await expect.poll(keywords).toBe(2)
})

test('copied text has its tags', async () => {
  const note = await show('Plant #garden today')
  window.getSelection()?.selectAllChildren(note)
  // Not by pasting it: the tests share a clipboard.
  const copied = new Promise((resolve) =>
    document.addEventListener(
      'copy',
      ({ clipboardData }) => resolve(clipboardData?.getData('text/plain').trim()),
      { once: true },
    ),
  )
  await userEvent.copy()
  expect(await copied).toBe('Plant #garden today')
})

test.each([
  '<span style="background-color: #FEFF00;">a [link](https://x.y)</span>',
  '<callout backgroundColor="#FEFF00">\n\na [link](https://x.y)\n\n</callout>',
])('a link on a background colour is as readable as the words around it: %s', async (content) => {
  const note = await show(content)
  const link = note.querySelector('a')
  expect(link && getComputedStyle(link).color).toBe('rgb(0, 0, 0)')
})
