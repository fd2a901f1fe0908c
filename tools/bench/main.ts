// Runs the benchmarks one after the other, or only those named: npm run bench feed.
const chosen = process.argv.slice(2)

for (const part of chosen.length > 0 ? chosen : ['feed', 'find', 'walk', 'editor']) await import(`./${part}/main.ts`)

export {}
