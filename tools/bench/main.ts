// Runs the benchmarks one after the other, or only those named: npm run bench feed.
const chosen = process.argv.slice(2)

const parts =
  chosen.length > 0
    ? chosen
    : ['feed', 'drawings', 'find', 'files', 'blog', 'walk', 'transfer', 'chat', 'editor']

for (const part of parts) await import(`./${part}/main.ts`)

export {}
