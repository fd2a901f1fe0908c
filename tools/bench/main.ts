// Measures what must be fast, one thing after another. Names of parts choose among them: npm run bench feed.
const chosen = process.argv.slice(2)

for (const part of chosen.length > 0 ? chosen : ['feed', 'editor']) await import(`./${part}/main.ts`)

export {}
