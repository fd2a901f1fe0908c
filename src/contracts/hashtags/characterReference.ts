const named: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }

/** The character that a reference such as "&#x64;" stands for. The editor writes them beside marks of emphasis. */
export function characterOf(reference: string): string | undefined {
  const [, hex, decimal] = /^&#(?:x([\da-f]+)|(\d+));$/i.exec(reference) ?? []
  const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
  if (Number.isNaN(code)) return named[reference.slice(1, -1)]
  return code <= 0x10ffff ? String.fromCodePoint(code) : undefined
}
