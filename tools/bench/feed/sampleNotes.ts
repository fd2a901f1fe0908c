const words =
  'the garden needs water before noon and a letter waits on the table while rain moves over the old roofs of the town we walked through last spring with too many books in our bags and no plan for the evening'.split(
    ' ',
  )

/** A seeded random generator: every run must measure the same notes. */
function numbers(seed: number) {
  let state = seed
  return (below: number) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return state % below
  }
}

type Random = ReturnType<typeof numbers>

function sentence(random: Random, length: number): string {
  const start = random(words.length)
  const text = Array.from({ length }, (_, index) => words[(start + index * 7) % words.length]).join(' ')
  return `${text.charAt(0).toUpperCase()}${text.slice(1)}.`
}

const paragraph = (random: Random, sentences: number) =>
  Array.from({ length: sentences }, () => sentence(random, 6 + random(14))).join(' ')

const list = (random: Random, length: number, mark: (index: number) => string) =>
  Array.from({ length }, (_, index) => `${mark(index)} ${sentence(random, 3 + random(5))}`).join('\n')

const kinds: ((random: Random) => string)[] = [
  (random) => sentence(random, 4 + random(10)),
  (random) => paragraph(random, 2),
  (random) => `${paragraph(random, 1)}\n\n#journal #ideas/small`,
  (random) => list(random, 3 + random(4), (index) => (index % 3 ? '- [ ]' : '- [x]')),
  (random) => `## ${sentence(random, 4)}\n\n${paragraph(random, 3)}\n\n${list(random, 4, () => '-')}`,
  (random) => `${paragraph(random, 2)}\n\n> ${sentence(random, 12)}\n\n**${sentence(random, 5)}**`,
  (random) =>
    `${sentence(random, 8)}\n\n\`\`\`ts\nconst total = prices.reduce((sum, price) => sum + price, 0)\n\`\`\``,
  (random) =>
    `| what | when |\n|---|---|\n| ${sentence(random, 2)} | ${sentence(random, 2)} |\n| ${sentence(random, 3)} | ${sentence(random, 2)} |`,
  (random) => paragraph(random, 8),
  (random) =>
    `# ${sentence(random, 5)}\n\n${Array.from({ length: 6 }, () => paragraph(random, 6)).join('\n\n')}`,
]

/** Texts of realistic lengths, from one line to an article. */
export function sampleNotes(count: number): string[] {
  const random = numbers(7)
  return Array.from({ length: count }, (_, index) => kinds[index % kinds.length]?.(random) ?? '')
}

const fenced = (language: string, source: string) => `\`\`\`${language}\n${source}\n\`\`\``

const drawings: ((number: number) => string)[] = [
  (number) =>
    `The sum is $\\sum_{k=1}^{${number}} k$, and so\n\n$$\n\\int_0^1 \\frac{x^{${number}}}{2}\\,dx\n$$`,
  (number) =>
    fenced('mermaid', `flowchart LR\n  A[Seed ${number}] --> B{Rain?}\n  B --> C[Wait]\n  B --> D[Water]`),
  (number) => fenced('mindmap', `# Garden ${number}\n## Beds\n- Beans\n- Leeks\n## Trees\n- Plum`),
  (number) =>
    fenced(
      'echarts',
      JSON.stringify({
        xAxis: { type: 'category', data: ['Mon', 'Tue', 'Wed'] },
        yAxis: {},
        series: [{ type: 'bar', data: [3, number, 5] }],
      }),
    ),
]

/** Every seventh note is a formula, diagram, mind map or chart, except for the newest ones. */
export const notesWithDrawings = (count: number) =>
  sampleNotes(count).map((text, index) =>
    index % 7 === 0 && index < count - 40 ? (drawings[(index / 7) % drawings.length]?.(index) ?? text) : text,
  )
