import { callModelServer, ModelRefusal, type ModelServer } from '../models/ModelServer.ts'

/** How many texts a request holds. Some servers take no more. */
const textsAtOnce = 32

/** Characters. A text this short is refused for what it says. */
const shortestText = 100

/** Milliseconds. A model at home may have to load first. */
const patience = 60_000

/**
 * The vectors of each text. A text that is too long for the server is halved and has several, and one that it refuses for
 * good has none.
 */
export async function embed(
  model: ModelServer,
  texts: readonly string[],
  signal?: AbortSignal,
): Promise<Uint8Array[][]> {
  const vectors: Uint8Array[][] = []
  for (let from = 0; from < texts.length; from += textsAtOnce) {
    vectors.push(...(await embedInParts(model, texts.slice(from, from + textsAtOnce), signal)))
  }
  return vectors
}

async function embedInParts(
  model: ModelServer,
  texts: readonly string[],
  signal?: AbortSignal,
  isModelTried = false,
): Promise<Uint8Array[][]> {
  const vectors = await embedOnce(model, texts, signal).catch((error) => {
    if (!isAboutTexts(error)) throw error
  })
  if (vectors) return vectors.map((vector) => [vector])
  // Refuses a single word too if the texts are not to blame, and halving them would take thousands of requests.
  if (!isModelTried) await tryModel(model, signal)

  const embedHalf = (half: readonly string[]) => embedInParts(model, half, signal, true)
  const middle = Math.ceil(texts.length / 2)
  if (middle < texts.length) {
    return [...(await embedHalf(texts.slice(0, middle))), ...(await embedHalf(texts.slice(middle)))]
  }
  const [text = ''] = texts
  if (text.length <= shortestText) return [[]]
  const halves = [text.slice(0, text.length / 2), text.slice(text.length / 2)]
  return [(await embedHalf(halves)).flat()]
}

/** Rejects if the server makes no vectors with this model. */
export const tryModel = (model: ModelServer, signal?: AbortSignal) => embedOnce(model, ['note'], signal)

/** Some servers fail with 500 at texts that are too long. */
const isAboutTexts = (error: unknown) =>
  error instanceof ModelRefusal && [400, 413, 422, 500].includes(error.status)

interface Answer {
  data?: { index?: number; embedding?: unknown }[]
  usage?: { total_tokens?: number }
}

/** A vector for each text, through the usual embeddings interface. */
async function embedOnce(
  model: ModelServer,
  texts: readonly string[],
  signal?: AbortSignal,
): Promise<Uint8Array[]> {
  const tooLate = AbortSignal.timeout(patience)
  const response = await callModelServer(model, '/embeddings', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ model: model.modelKey, input: texts.map((text) => text.toWellFormed()) }),
    signal: signal ? AbortSignal.any([signal, tooLate]) : tooLate,
  })
  const { data = [], usage }: Answer = await response.json()
  const vectors = data
    .toSorted((a, b) => (a.index ?? 0) - (b.index ?? 0))
    .flatMap(({ embedding }) => (isVector(embedding) ? toBytes(embedding) : []))
  if (vectors.length !== texts.length) throw new ModelRefusal(502, 'The model has answered no vectors.')
  // Not every server counts. Four letters are about a token.
  await model.countUse('embedding', usage?.total_tokens ?? Math.ceil(texts.join('').length / 4))
  return vectors
}

const isVector = (value: unknown): value is number[] =>
  Array.isArray(value) && value.length > 0 && value.every((number) => Number.isFinite(number))

/** A byte for each number: a quarter of the space, and quicker to compare. Only the direction counts. */
export function toBytes(vector: readonly number[]): Uint8Array {
  const largest = vector.reduce((most, number) => Math.max(most, Math.abs(number)), 0) || 1
  return new Uint8Array(Int8Array.from(vector, (number) => Math.round((number / largest) * 127)).buffer)
}
