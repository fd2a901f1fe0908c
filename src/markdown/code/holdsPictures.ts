/** Whether a code block is drawn as a mind map or chart that loads pictures. */
export const holdsPictures = (language: string | undefined, source: string) =>
  (language === 'mindmap' && source.includes('![')) ||
  (language === 'echarts' && /image:\/\/|"image"/.test(withoutEscapes(source)))

function withoutEscapes(json: string): string {
  try {
    return JSON.stringify(JSON.parse(json))
  } catch {
    return ''
  }
}
