/** Stands in the history for a picture that the assistant drew, so that later questions can be about it. */
export function imageContextLine({
  prompt,
  revisedPrompt,
}: {
  prompt: string
  revisedPrompt?: string
}): string {
  const revised = revisedPrompt?.trim()
  return `[Generated image context: prompt="${prompt}"${revised ? `; revised prompt="${revised}"` : ''}]`
}
