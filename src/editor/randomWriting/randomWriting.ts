/*
 * Turns a seed into a starting note and a list of steps: keys, pastes, clicks, pauses, clipboard
 * actions, suggesting and the AI. One generator is drawn from in a fixed order, so an added or
 * removed draw shifts what comes after it. Written words carry capitals handed out from A to Z,
 * while the starting notes and the fixed texts have none, so findFault can notice a lost word by
 * counting capitals.
 */
import { random } from '../markdown/roundTrip/random.ts'
import type { AiStep } from './askAi.ts'

/** What somebody does in the editor. Keys are in the notation of `userEvent.keyboard`. */
export type Step =
  | { keys: string }
  | { paste: Record<string, string> }
  | { clipboard: 'copy' | 'cut' | 'paste' }
  /** Into a text between the first, 0, and the last, 1. */
  | { click: number }
  /** The framework follows the selection with a delay. */
  | { pause: number }
  | { ai: AiStep }
  | { suggesting: boolean }

export interface Writing {
  note: string
  steps: Step[]
}

const notes = [
  '',
  'one two',
  'one **two** three\n\nfour #tag five https://x.y/z six\n\nseven',
  '# head\n\ntext `code` $x^2$ end\n\n- one\n  - two\n- three',
  '- [ ] open\n- [x] done\n\n1. first\n2. second\n\n> quoted\n>\n> more',
  '```js\nlet a\nlet b\n```\n\nafter',
  'before\n\n| a | b |\n| --- | --- |\n| c #d | e |\n\nafter',
  '<callout icon="💡">\n\nbox\n\n</callout>\n\nafter [link](https://x.y) it',
  'before\n\n<img src="/a.png" alt="x" width="72%" />\n\n---\n\nafter',
  '#a #b\n\n#c',
  'text[^1] on\n\n[^1]: note\n\n$$\nx\n$$\n\nend',
  'before\n\n<toggle>head</toggle>\n\nheld\n\n<!-- /toggle -->\n\nafter',
]

/**
 * `control('zz')` gives `{Control>}zz{/Control}`: Control goes down, z is pressed twice, and
 * Control comes up, which asks for two undos.
 */
const control = (key: string) => `{Control>}${key}{/Control}`
const controlShift = (key: string) => control(`{Shift>}${key}{/Shift}`)
const controlAlt = (key: string) => control(`{Alt>}${key}{/Alt}`)

/**
 * In the notation of the keys `[[` types one bracket, so `[[] ` arrives as `[] ` and `[[x] ` as
 * `[x] `.
 */
const blockMarkers = ['# ', '## ', '- ', '1. ', '[[] ', '[[x] ', '> ', '---', '```']
const blockNames = [
  'toggle',
  'table',
  'callout',
  'column',
  'equation',
  'quote',
  'heading',
  'to-do',
  'date',
  'code',
]
const inlineMarks = ['**', '*', '_', '~~', '`', '==', '$', '"', "'"]

/** Returns a note, and steps that write and change it. Every written word has a capital letter, by which it is counted. */
export function randomWriting(seed: number, length = 30): Writing {
  const next = random(seed)
  const below = (count: number) => Math.floor(next() * count)
  // The list must not be empty: an undefined item is drawn again, and here there would be nothing
  // else to draw.
  const pick = <Item>(items: readonly Item[]): Item => items[below(items.length)] ?? pick(items)
  let words = 0
  // The first call gives A, the 26th Z, and the 27th A again. In a long run a letter can thus
  // stand for several words, which is why findFault compares counts.
  const name = () => String.fromCodePoint(65 + (words++ % 26))
  const word = () => `${pick(['', 'a', 'soft', 'b c'])}${name()}${pick(['', 'z', ' d'])}`

  // After the endings with Backspace, undo or redo, findFault compares no words, as the tag may
  // rightly be gone.
  const writeTag = () => {
    const ends = [
      '{Enter}',
      '{Enter}',
      '',
      '{Escape}',
      '{Tab}',
      '{Home}{Backspace}',
      '{Backspace}',
      '{ArrowRight}',
    ]
    return ` #${word()}${pick([...ends, control('z'), control('y')])}`
  }
  // The choices are functions, so only the picked one runs. Lists inside them are built in full,
  // though: a `name()` or `word()` that is not picked still uses up a letter.
  const write = (): string =>
    pick([
      word,
      word,
      () => `${word()} `,
      () => ` ${word()}`,
      () => `{Enter}${word()}`,
      writeTag,
      writeTag,
      () => ` #${pick(['{Escape}', '{Backspace}', ' ', '# ', '{ArrowLeft}', '{Tab}', control('z')])}`,
      () => `{Home}#${pick([' ', '# ', '{Escape}', '{Enter}', word()])}`,
      () => `{Enter}/${pick(blockNames)}{Enter}${word()}`,
      () => ` :${pick(['smile', `xq${name()}`])}${pick(['{Enter}', '{Tab}', '{Escape}', ' '])}`,
      () => ` [[^${pick(['', name()])}${pick(['{Enter}', '{Escape}', '{Tab}', ']'])}`,
      () => {
        // Picked once, so that the same mark opens and closes: `**` and the name D give ` **D** `.
        const mark = pick(inlineMarks)
        return ` ${mark}${pick([name(), `${word()} #${word()}{Enter} x`])}${mark} `
      },
      () => pick(['**', '_', '"', '~~', '`', '(', '[[']),
      () => `{Home}${pick(blockMarkers)}`,
      () => `{Enter}${pick([...blockMarkers, '$${Enter}'])}${word()}`,
      () => ` https://x.y/${name()}${pick([' ', '{Enter}', '', '. ', ') '])}`,
      () => ` [[${word()}](https://x.y)`,
      () => ` ${pick(['1/2', '3/4 ', '21/3/2026', '->', '!=', '(c)'])}`,
      () =>
        ` ${pick(['1/2028', '~250', '5~6', '3*9,00', '$45', '$x$', '10^-3', '`a != 1`', '==so=='])} ${word()}`,
      () => `{Enter}${pick(['14. ', '2. ', '+ ', '(c) '])}${word()}`,
    ])()
  const move = () =>
    pick([
      ...['{ArrowLeft}', '{ArrowRight}', '{ArrowUp}', '{ArrowDown}', '{Home}', '{End}'],
      ...[`{ArrowLeft>${1 + below(6)}/}`, `{ArrowRight>${1 + below(6)}/}`],
      ...['{Home}', '{End}', '{ArrowLeft}', '{ArrowRight}'].map(control),
    ])
  const select = () =>
    pick([
      ...['{ArrowLeft>3/}', '{ArrowRight>3/}', '{ArrowUp}', '{Home}'].map((key) => `{Shift>}${key}{/Shift}`),
      control('a'),
    ])
  const remove = () =>
    pick(['{Backspace}', '{Backspace>3/}', '{Delete}', control('{Backspace}'), control('{Delete}')])
  const pressShortcut = () =>
    pick([
      ...['b', 'i', 'u', 'e', ',', '.', '{Enter}'].map(control),
      ...['x', 'h', '.', '{Enter}'].map(controlShift),
      ...['0', '1', '2', '8'].map(controlAlt),
      ...['{Tab}', '{Shift>}{Tab}{/Shift}', '{Enter}', '{Shift>}{Enter}{/Shift}'],
    ])
  // Both words are drawn before the choice, so even the plain link uses up two letters. Where
  // there is HTML, it has the same words as the plain text, because findFault counts those of the
  // plain text.
  const paste = (): Record<string, string> => {
    const [one, two] = [word(), word()]
    return pick<Record<string, string>>([
      { 'text/plain': one },
      { 'text/plain': `${one}\n${two}` },
      { 'text/plain': `# ${one}\n\n- a\n- **${two}** #tag` },
      { 'text/plain': 'https://x.y/z' },
      { 'text/plain': `${one} ${two}`, 'text/html': `<b>${one}</b> ${two}` },
      {
        'text/plain': `${one}\n${two}`,
        'text/html': `<article><h2>${one}</h2><ul><li>${two}</li></ul></article>`,
      },
    ])
  }

  // The limits add up, so a share is the difference between two of them: 0.61 to 0.67 makes about
  // 6 in 100 steps a selection, and a chance of 0.65 gives one.
  const steps = Array.from({ length }, (): Step => {
    const chance = next()
    if (chance < 0.45) return { keys: write() }
    if (chance < 0.61) return { keys: move() }
    if (chance < 0.67) return { keys: select() }
    if (chance < 0.74) return { keys: remove() }
    if (chance < 0.84) return { keys: pressShortcut() }
    if (chance < 0.89) return { keys: pick([control('z'), control('zz'), control('y'), controlShift('z')]) }
    if (chance < 0.93) return { paste: paste() }
    if (chance < 0.95) return { click: next() }
    if (chance < 0.955) return { pause: 150 }
    if (chance < 0.96) return { suggesting: below(2) === 0 }
    if (chance < 0.98) return { ai: pick<AiStep>(['write', 'correct', 'accept', 'discard']) }
    return { clipboard: pick(['copy', 'cut', 'paste', 'paste']) }
  })
  // The note is drawn after the steps, so with another length the same seed may start from another
  // note.
  return { note: pick(notes), steps }
}
