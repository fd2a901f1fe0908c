/** Returns a response with the same headers, whose body fails, and ends the download, once it is longer. */
export function limitBody(
  { headers, body: source }: Response,
  mostBytes: number,
  failure: () => Error,
): Response {
  let size = 0
  const limit = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, body) {
      size += chunk.length
      if (size > mostBytes) throw failure()
      body.enqueue(chunk)
    },
  })
  return new Response(source?.pipeThrough(limit), { headers })
}
