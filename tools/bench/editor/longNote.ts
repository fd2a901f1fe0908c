const words =
  'time year people way day thing life child world school family student group country problem hand part place case week company system question work night point home water room mother area money story fact month book eye word business side head house friend hour game line end city name team minute idea body parent face door health person art morning girl air'.split(
    ' ',
  )

/** A seeded random generator: every run must measure the same note. */
function numbers(): (limit: number) => number {
  let state = 12_345
  return (limit) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) & 0x7fffffff
    return Math.floor((state / 0x80000000) * limit)
  }
}

/** A realistic long note: mostly lists, tasks and paragraphs, and a little of everything else. */
export function longNote(length: number): string {
  const random = numbers()
  const text = (count: number) => Array.from({ length: count }, () => words[random(words.length)]).join(' ')
  const items = (count: number, item: (index: number) => string) =>
    Array.from({ length: count }, (_, index) => item(index)).join('\n')

  const decorate = (part: string) => {
    const kind = random(100)
    if (kind < 8) return `**${part}**`
    if (kind < 13) return `*${part}*`
    if (kind < 16) return `\`${part}\``
    if (kind < 20) return `[${part}](https://example.com/${random(999)})`
    if (kind < 25) return `#${text(1)}/${text(1)}`
    return kind < 26 ? `$x^2 + ${random(9)}$` : part
  }
  const line = (count: number) =>
    `${Array.from({ length: Math.ceil(count / 4) }, () => decorate(text(4))).join(' ')}.`

  const bullets = () =>
    items(4 + random(5), () => `- ${line(12)}${random(5) < 2 ? `\n  - ${line(8)}\n    - ${line(5)}` : ''}`)
  const section = (index: number) => [
    `${index % 6 === 0 ? '##' : '###'} ${text(4)}`,
    line(20 + random(20)),
    line(14 + random(20)),
    bullets(),
    index % 2 === 0 && items(3 + random(5), (task) => `- [${task % 2 ? ' ' : 'x'}] ${line(6)}`),
    index % 3 === 0 && items(3 + random(4), (number) => `${number + 1}. ${line(6)}`),
    index % 7 === 3 && `> ${line(16)}`,
    index % 8 === 2 &&
      `| ${text(1)} | ${text(1)} |\n| --- | --- |\n${items(5, () => `| ${text(2)} | ${text(3)} |`)}`,
    index % 8 === 5 &&
      `\`\`\`typescript\n${items(6, () => `if (${text(1)} > 10) sum += item.price // ${text(2)}`)}\n\`\`\``,
    index % 9 === 4 && `<callout icon="💡">\n  ${line(12)}\n</callout>`,
    index % 11 === 6 && '$$\n\\int_0^1 x^2 dx = \\frac{1}{3}\n$$',
  ]

  let note = `# ${text(4)}`
  for (let index = 0; note.length < length; index++)
    note += section(index)
      .filter((block) => block !== false)
      .map((block) => `\n\n${block}`)
      .join('')
  return `${note}\n`
}
