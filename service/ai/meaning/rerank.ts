import { callModelServer, type ModelServer } from '../models/ModelServer.ts'

/** Milliseconds that somebody who searches would wait. */
const patience = 10_000

interface Answer {
  results?: { index?: number; relevance_score?: number }[]
  usage?: { total_tokens?: number }
}

/** Puts texts in the order in which they answer a query, by their positions, through the usual rerank interface. */
export async function rerank(
  model: ModelServer,
  query: string,
  documents: readonly string[],
): Promise<number[]> {
  const response = await callModelServer(model, '/rerank', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ model: model.modelKey, query, documents, top_n: documents.length }),
    signal: AbortSignal.timeout(patience),
  })
  const { results = [], usage }: Answer = await response.json()
  await model.countUse('rerank', usage?.total_tokens ?? Math.ceil(documents.join('').length / 4))
  return results
    .toSorted((a, b) => (b.relevance_score ?? 0) - (a.relevance_score ?? 0))
    .flatMap(({ index }) => (index !== undefined && documents[index] !== undefined ? index : []))
}
