/** superjson refuses to serialize such members, which would fail the whole request or response. */
export const unsendableNames: ReadonlySet<string> = new Set(['__proto__', 'constructor', 'prototype'])
