import { random } from './random.ts'

const hostile = [
  ...[
    '{',
    '}',
    '{name}',
    '<',
    '<3',
    '< ',
    '<b',
    '</u>',
    '<u>',
    '<div>',
    '</div>',
    '<!--',
    '-->',
    '<br>',
    '<br/>',
  ],
  ...[
    '*',
    '**',
    '_',
    '__',
    '~',
    '~~',
    '`',
    '``',
    '$',
    '$$',
    '\\',
    '\\*',
    '|',
    '\\|',
    '[',
    ']',
    '[x]',
    '](',
    '![',
    '!',
  ],
  ...[
    '&',
    '&amp;',
    '&lt;',
    '&nbsp;',
    '&copy;',
    '#',
    '# ',
    '\\#',
    '@',
    'a@b.c',
    'http://',
    'www.',
    'https://x.y/z',
  ],
  ...[
    ':smile:',
    ':+1:',
    ':)',
    '🎉',
    '👩‍👩‍👧',
    '。',
    '，',
    '「',
    '」',
    '\u00A0',
    '\u200B',
    '\t',
    '  ',
    '"',
    "'",
    '(',
    ')',
    '^',
    '[^1]',
  ],
  ...['1.', '-', '+', '=', '---', '===', '>', 'import', 'export', '<a@b.c>', '<https://x.y>', '…', '%', 'é'],
]

/** Returns a note with all kinds of nested syntax, and with characters that need escaping. */
export function randomNote(seed: number) {
  const next = random(seed)
  const below = (count: number) => Math.floor(next() * count)
  const pick = <Item>(items: readonly Item[]): Item => items[below(items.length)] ?? pick(items)
  const many = (most: number, make: () => string, separator = ' ') =>
    Array.from({ length: 1 + below(most) }, make).join(separator)
  const words: string[] = []

  const word = () => {
    const text = `${pick(['word', 'Wort', '词', 'слово', 'كلمة', 'x'])}${seed}n${words.length}`
    words.push(text)
    return text
  }

  const inline = (depth = 0): string => {
    const nested = () => many(3, () => inline(depth + 1), pick([' ', ' ', '']))
    if (depth > 2) return word()
    const name = pick(['u', 'mark', 'kbd', 'sub', 'sup', 'b', 'i', 'small'])
    return pick([
      word,
      word,
      word,
      () => `**${nested()}**`,
      () => `*${nested()}*`,
      () => `_${nested()}_`,
      () => `~~${nested()}~~`,
      () => `\`${word()}\``,
      () => `<${name}>${nested()}</${name}>`,
      () => `<span style="color: red; font-size: 12px">${nested()}</span>`,
      () => `[${nested()}](https://x.y/${word()}?a=1&b=2)`,
      () => `[${word()}](<a b> "${word()}")`,
      () => `![${word()}](pic.png)`,
      () => `[${word()}][ref]`,
      () => `https://x.y/${word()}`,
      () => `#${word()}`,
      () => `#${word()}/${word()}`,
      () => `$${word()}^2$`,
      () => `<date>${word()}</date>`,
      () => `<!-- ${word()} -->`,
      () => `[^1]`,
      () => pick(hostile),
      () => pick(hostile) + word() + pick(hostile),
      () => word() + pick(hostile) + word(),
    ])()
  }
  const line = () => many(6, inline, pick([' ', ' ', ' ', '']))
  const text = () => many(3, line, pick(['\n', '\n', '  \n', '\\\n', '<br>\n']))

  const indented = (block: string, first: string, rest = ' '.repeat(first.length)) =>
    first + block.replaceAll('\n', `\n${rest}`)

  const item = (mark: string, depth: number) =>
    indented(
      pick([
        line,
        line,
        text,
        () => `${line()}\n${list(depth + 1)}`,
        () => `${line()}\n\n${block(depth + 1)}`,
        () => block(depth + 1),
      ])(),
      mark,
    )
  const list = (depth: number): string => {
    const mark = pick(['- ', '* ', '+ ', '1. ', '3) ', '- [ ] ', '- [x] '])
    return many(4, () => item(next() < 0.2 ? '- ' : mark, depth), pick(['\n', '\n', '\n\n']))
  }
  const cell = () => pick([line, word, () => ''])().replaceAll('\n', ' ')
  const row = () => `| ${cell()} | ${cell()} |`

  const block = (depth = 0): string => {
    if (depth > 2) return line()
    const inner = () => many(3, () => block(depth + 1), '\n\n')
    return pick([
      text,
      text,
      text,
      () => `${'#'.repeat(1 + below(6))} ${line()}`,
      () => `${line()}\n${pick(['===', '---'])}`,
      () => indented(inner(), '> ', pick(['> ', '>'])),
      () => list(depth),
      () => list(depth),
      () =>
        `${pick(['```', '~~~', '````'])}js title\n${word()} {x}\n  <b> \`${word()}\` #${word()} &nbsp;\n${'````'}`,
      () => `    ${word()}\n\n      *${word()}*`,
      () => `${row()}\n${pick(['|---|---|', '|:-:|--:|'])}\n${many(3, row, '\n')}`,
      () => `$$\n${word()}\n$$`,
      () => `<callout icon="💡">\n${pick([inner, () => indented(inner(), '  ')])()}\n</callout>`,
      () =>
        `<column_group>\n  <column width="50%">\n${indented(inner(), '    ')}\n  </column>\n</column_group>`,
      () => `<img src="a.png" alt="${word()}" width="${pick(['300', '50%'])}" />`,
      () => `<video src="a.mp4" name="${word()}" />`,
      () => `<details>\n<summary>${word()}</summary>\n\n${inner()}\n\n</details>`,
      () => `<div class="a">\n${line()}\n</div>`,
      () => `<!-- ${word()}\n\n${word()} -->`,
      () => (depth === 0 ? `[^1]: ${line()}` : line()),
      () => `[ref]: https://x.y/${word()}`,
      () => `<toggle>${word()}</toggle>`,
      () => pick(['---', '***', '<toc />', '\u200B', 'import x from "y"', 'export const a = 1', '{/* a */}']),
      () => pick(hostile),
    ])()
  }

  const markdown = many(8, () => block(), pick(['\n\n', '\n\n', '\n\n', '\n']))
  return { markdown, words }
}
