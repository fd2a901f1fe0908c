/** Characters that a note may contain, and with which no program would open an XML file. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: matches control characters on purpose
const notInXml = /[\0-\x08\v\f\x0E-\x1F\uFFFE\uFFFF]|\p{Surrogate}/gu

export const withoutInvalidXml = (text: string) => text.replace(notInXml, '')

/** The text as it stands in XML, also in attributes. */
export const escapeXml = (text: string) =>
  withoutInvalidXml(text)
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')
