import type { Plugin } from 'vite'

interface Chunk {
  imports: string[]
}

/** The files of a circle of static imports, if there is one. */
function findCircle(chunks: Map<string, Chunk>): string[] | undefined {
  const done = new Set<string>()
  const visit = (name: string, path: string[]): string[] | undefined => {
    if (path.includes(name)) return [...path.slice(path.indexOf(name)), name]
    if (done.has(name)) return
    for (const next of chunks.get(name)?.imports ?? []) {
      const circle = visit(next, [...path, name])
      if (circle) return circle
    }
    done.add(name)
  }
  for (const name of chunks.keys()) {
    const circle = visit(name, [])
    if (circle) return circle
  }
}

/** Whichever file of a circle loads first runs without the others, and parts of the page stay away now and then. */
export const chunkCircles = (): Plugin => ({
  name: 'chunk-circles',
  generateBundle(_, bundle) {
    const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
    const circle = findCircle(new Map(chunks.map((chunk) => [chunk.fileName, chunk])))
    if (circle) this.error(`These files import each other: ${circle.join(' → ')}`)
  },
})
