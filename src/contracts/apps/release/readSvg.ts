const svg = /^<svg\b((?:[^>"']|"[^"]*"|'[^']*')*)>([\s\S]*)<\/svg\s*>$/i
const viewBoxAttribute = /\sviewBox\s*=\s*(?:"([^"]*)"|'([^']*)')/i

/** The parts of an icon's file. Returns nothing unless it is one `svg` element with a `viewBox`. */
export function readSvg(text: string): { viewBox: string; body: string } | undefined {
  const [, attributes = '', body = ''] = svg.exec(text.trim()) ?? []
  const [, double, single] = viewBoxAttribute.exec(attributes) ?? []
  const viewBox = double ?? single
  return viewBox === undefined ? undefined : { viewBox, body }
}
