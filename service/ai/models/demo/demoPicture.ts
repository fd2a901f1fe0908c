import sharp from 'sharp'

/** A soft gradient whose colour follows from the prompt, with the prompt on it. */
export function demoPicture(prompt: string): Promise<Buffer> {
  const hue = [...prompt].reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 360, 7)
  const words = prompt.slice(0, 40).replaceAll('&', '&amp;').replaceAll('<', '&lt;')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="1024" height="768">
    <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue},70%,75%)"/>
    <stop offset="1" stop-color="hsl(${(hue + 60) % 360},60%,45%)"/></linearGradient></defs>
    <rect width="1024" height="768" fill="url(#g)"/>
    <text x="512" y="400" text-anchor="middle" font-family="sans-serif" font-size="44" fill="white">${words}</text>
  </svg>`
  return sharp(Buffer.from(svg)).png().toBuffer()
}
