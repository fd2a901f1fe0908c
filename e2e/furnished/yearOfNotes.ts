import type { NoteKind } from '../../src/contracts/notes/note.ts'

export interface WrittenNote {
  content: string
  type: NoteKind
  /** Words that its card shows. No other card has them. */
  shown: string
  /** Names of its files. */
  files?: string[]
  state?: 'pinned' | 'archived' | 'trashed'
}

const words = 'morning river light bread letter harbour winter garden'.split(' ')

/** Prose of about this many characters. */
const prose = (length: number) =>
  Array.from({ length: length / 7 }, (_, index) => words[(index * 7 + (index >> 3)) % words.length]).join(' ')

const fenced = (language: string, source: string) => `\`\`\`${language}\n${source}\n\`\`\``

const quenz = (shown: string, rest = '', more: Partial<WrittenNote> = {}): WrittenNote => ({
  content: shown + rest,
  type: 'QUENZ',
  shown,
  ...more,
})

const article = (shown: string, body: string, more: Partial<WrittenNote> = {}): WrittenNote => ({
  content: `# ${shown}\n\n${body}`,
  type: 'NOTE',
  shown,
  ...more,
})

const table =
  '| plant | sown | place |\n|---|---|---|\n| tomato | May | the warm wall |\n| bean | June | a shed |'

/** Notes of every kind and length, the newest first. A new kind of content is one more line. */
export const yearOfNotes: WrittenNote[] = [
  quenz('Oat milk', ' and a card for Sam #errands'),
  quenz('Once a week', ` ${prose(150)}`, { state: 'pinned' }),
  // Cards fold notes from 300 characters on, and shorten them from 1,000 on.
  ...[300, 450, 700, 1000, 1600].map((length) => quenz(`A thought of ${length}`, ` ${prose(length)}`)),
  quenz('Five paragraphs', `\n\n${Array.from({ length: 5 }, () => prose(90)).join('\n\n')} #journal`),
  quenz(
    'Before the meeting',
    '\n\n- [ ] collect the numbers\n- [x] ask Lee\n  - [ ] by phone\n- [ ] write the draft\n\n#work/planning',
  ),
  quenz('今天下午在图书馆读完了最后一章', '，写下三条笔记。明天再整理。 #读书'),
  quenz('مرحبا بالعالم', ' هذه ملاحظة قصيرة #عربي'),
  quenz('An address', ` https://example.org/${'a-long-way/'.repeat(20)}?and=a&query=of&some=length`),
  quenz('Every mark', ' **bold** *soft* `code` ~~gone~~ $e^{i\\pi}+1=0$ and a [link](https://example.org)'),
  quenz('Three greens 🌱🌿🌳', '\n\n> It rained for nine days.\n\n1. first\n2. second\n\n#garden'),
  quenz('A callout', '\n\n<callout icon="💡">\n\nWater before noon\n\n</callout>'),
  quenz('A table of plants', `\n\n${table}`),
  quenz('A loop', `\n\n${fenced('js', 'for (const plant of plants) water(plant)')}`),
  quenz('How it goes', `\n\n${fenced('mermaid', 'flowchart LR\n  A[Write] --> B[Sleep] --> C[Cut]')}`),
  quenz('All of the garden', `\n\n${fenced('mindmap', '# Garden\n## Beds\n- Beans\n## Trees\n- Plum')}`),
  quenz('A picture from the harbour', ' #travel/coast', { files: ['harbour.png'] }),
  quenz('Three pictures', '', { files: ['boat.png', 'dune.png', 'wave.png'] }),
  quenz('The papers', ' for the office', { files: ['contract.txt', 'bill.pdf'] }),
  article(
    'On gardens',
    `${prose(500)}\n\n## What we know\n\n${table}\n\n> Start early.\n\n${prose(900)} #garden`,
  ),
  article('A short article', prose(200)),
  article('An article with a picture', prose(400), { files: ['shed.png'] }),
  quenz('The old address', ` ${prose(320)}`, { state: 'archived' }),
  article('An archived article', prose(700), { state: 'archived' }),
  quenz('A wrong number', ` ${prose(500)}`, { state: 'trashed' }),
  article('A draft that led nowhere', prose(700), { state: 'trashed' }),
]
