const quoted = `"[^"]*"|'[^']*'`
const tagOrSign = new RegExp(`<(?:(/?[a-z][^\\s<>/]*)((?:[^<>"']|${quoted})*)>|(!--|\\?))|<`, 'gi')
const voidTags = new Set('area br col embed hr img input link meta param source track wbr'.split(' '))

/**
 * Makes a piece of a note's HTML safe to stand between others. The browser would take a tag without an end for the
 * start of all that follows, and knows no elements that close themselves, as `<video src="…" />`.
 */
export const wholeTags = (html: string): string =>
  html.replace(tagOrSign, (source, name?: string, attributes = '', instruction?: string) => {
    if (instruction) return source
    if (!name) return `&lt;${source.slice(1)}`
    // Nothing would end it.
    if (/^\/?plaintext$/i.test(name)) return ''
    const closesItself = attributes.endsWith('/') && !voidTags.has(name.toLowerCase())
    return closesItself ? `<${name}${attributes.slice(0, -1)}></${name}>` : source
  })
