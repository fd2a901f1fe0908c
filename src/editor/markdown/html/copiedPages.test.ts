import { expect, test } from 'vitest'
import { htmlToMarkdown } from './htmlToMarkdown.ts'

/** What a word processor on the desktop copies, with its style sheet, its own elements and its conditional comments. */
const wordPage = (body: string) => `<html xmlns:v="urn:schemas-microsoft-com:vml"
xmlns:o="urn:schemas-microsoft-com:office:office"
xmlns="http://www.w3.org/TR/REC-html40">
<head><meta http-equiv=Content-Type content="text/html; charset=utf-8">
<!--[if gte mso 9]><xml><o:OfficeDocumentSettings><o:AllowPNG/></o:OfficeDocumentSettings></xml><![endif]-->
<style><!--
 p.MsoNormal, li.MsoNormal {mso-style-unhide:no; margin:0in; font-size:11.0pt; font-family:"Calibri",sans-serif;}
 @list l0 {mso-list-id:1209997152; mso-list-type:hybrid;}
 @list l0:level1 {mso-level-number-format:bullet; mso-level-text:\uF0B7; font-family:Symbol;}
--></style></head>
<body lang=EN-US style='tab-interval:.5in;word-wrap:break-word'>
<!--StartFragment-->${body}<!--EndFragment-->
</body></html>`

const item = (level: number, marker: string, text: string) => `
<p class=MsoListParagraphCxSpMiddle style='margin-left:${level / 2}in;mso-add-space:
auto;text-indent:-.25in;mso-list:l0 level${level} lfo1'><![if !supportLists]><span
style='font-family:Symbol;mso-fareast-font-family:Symbol'><span style='mso-list:
Ignore'>${marker}<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp;&nbsp;&nbsp; </span></span></span><![endif]>${text}<o:p></o:p></p>
`

const normal = (text: string) => `<p class=MsoNormal>${text}<o:p></o:p></p>`

/** A text of an online word processor, whose marks are styles. */
const run = (text: string, weight = 400, style = 'normal', decoration = 'none') =>
  `<span style="font-size:11pt;font-family:Arial,sans-serif;color:#000000;background-color:transparent;font-weight:${weight};font-style:${style};font-variant:normal;text-decoration:${decoration};vertical-align:baseline;white-space:pre;white-space:pre-wrap;">${text}</span>`

/** An item of a list in the browser's edition of a word processor. */
const onlineItem = (list: string, level: number, position: number, text: string) =>
  `<div class="ListContainerWrapper SCXW1 BCX0"><${list} class="ListStyle1" role="list"><li data-listid="1" data-aria-posinset="${position}" data-aria-level="${level}" role="listitem" class="OutlineElement Ltr"><p class="Paragraph" style="font-weight:normal"><span class="TextRun">${text}</span><span class="EOP">&nbsp;</span></p></li></${list}></div>`

const task = (isDone: boolean, text: string) =>
  `<li dir="ltr" role="checkbox" aria-checked="${isDone}" style="list-style-type:none;font-weight:400"><img src="data:image/png;base64,iVBORw0KGgo=" alt="${isDone ? 'checked' : 'unchecked'}" aria-roledescription="checkbox"><p dir="ltr" style="display:inline-block" role="presentation">${run(text)}</p></li>`

test.each([
  [
    'lists of a word processor in the browser',
    onlineItem('ol', 1, 1, 'one') +
      onlineItem('ol', 2, 1, 'below') +
      onlineItem('ul', 3, 1, 'deep') +
      onlineItem('ol', 1, 2, 'two') +
      '<div class="OutlineElement"><p>between</p></div>' +
      onlineItem('ol', 1, 3, 'three'),
    '1. one\n   1. below\n      - deep\n2. two\n\nbetween\n\n3. three',
  ],
  [
    'tasks of an online word processor',
    `<ul>${task(false, 'pack')}${task(true, 'book')}</ul>`,
    '- [ ] pack\n- [x] book',
  ],
  [
    'tasks of a page, with a list below one',
    '<ul><li><input type="checkbox" checked disabled> book<ul><li>early</li></ul></li><li><p><input type="checkbox"> pack</p></li><li>rest<ul><li><input type="checkbox"> read</li></ul></li></ul>',
    '- [x] book\n  - early\n- [ ] pack\n- rest\n  - [ ] read',
  ],
  [
    'a list of a mail, whose items are both',
    '<ul><li><p class=MsoListParagraph style="mso-list:l0 level1 lfo1">a tent</p></li></ul>',
    '- a tent',
  ],
  [
    'the title and quotations of a word processor',
    wordPage(
      '<p class=MsoTitle>Sea<o:p></o:p></p><p class=MsoTitle><o:p>&nbsp;</o:p></p><p class=MsoQuote>a<o:p></o:p></p><p class=MsoQuote>b<o:p></o:p></p>' +
        `${normal('c')}<p class=MsoIntenseQuote>d<o:p></o:p></p>`,
    ),
    '# Sea\n\n> a\n>\n> b\n\nc\n\n> d',
  ],
  [
    'nested bullets of a word processor',
    wordPage(
      normal('<b style="mso-bidi-font-weight:normal">Take</b> along') +
        item(1, '·', 'a tent') +
        item(2, 'o', 'with <i>pegs</i>') +
        item(3, '§', 'eight') +
        item(1, '·', 'a map') +
        normal('&nbsp;'),
    ),
    '**Take** along\n\n- a tent\n  - with _pegs_\n    - eight\n- a map',
  ],
  [
    'numbers of a word processor, which continue after a text and begin again',
    wordPage(
      item(1, '1.', 'one') +
        item(2, 'a)', 'below') +
        item(2, 'b)', 'it') +
        item(1, '2.', 'two') +
        normal('between') +
        item(1, '3.', 'three') +
        item(1, '1.', 'anew'),
    ),
    '1. one\n   1. below\n   2. it\n2. two\n\nbetween\n\n3. three\n\n1) anew',
  ],
  [
    'a picture on the disk of a writer, and one of the web',
    wordPage(
      normal(
        `Here <!--[if gte vml 1]><v:shape id="Picture_1" style='width:10pt'><v:imagedata src="file:///C:/clip_image001.png"/></v:shape><![endif]--><![if !vml]><img width=13 height=13 src="file:///C:/Users/me/AppData/Local/Temp/clip_image002.png" v:shapes="Picture_1"><![endif]>`,
      ) + normal('<img src="https://example.com/a.png">'),
    ),
    'Here\n\n![](https://example.com/a.png)',
  ],
  [
    'an online word processor',
    `<meta charset='utf-8'><b style="font-weight:normal;" id="docs-internal-guid-1"><h2 dir="ltr" style="line-height:1.38;">${run('Trip', 700)}</h2><p dir="ltr">${run('Pack ')}${run('light', 700)}${run(', or ')}${run('very light', 400, 'italic')}${run(', not ')}${run('heavy', 400, 'normal', 'line-through')}</p><ul style="margin-top:0"><li dir="ltr" style="list-style-type:disc;font-weight:400;white-space:pre;" aria-level="1"><p dir="ltr" role="presentation">${run('a tent', 700)}</p></li></ul></b>`,
    '## Trip\n\nPack **light**, or _very light_, not ~~heavy~~\n\n- **a tent**',
  ],
  [
    'a spreadsheet with merged cells, whose columns a hidden row repeats',
    `<html xmlns:x="urn:schemas-microsoft-com:office:excel"><head><style><!--
table {mso-displayed-decimal-separator:"\\."; mso-displayed-thousand-separator:"\\,";}
td {padding-top:1px; font-weight:400; white-space:nowrap; mso-number-format:General;}
--></style></head><body><table border=0 cellpadding=0 cellspacing=0 width=192 style='border-collapse:collapse'>
<!--StartFragment--><col width=64 span=3 style='width:48pt'>
<tr height=20><td rowspan=2 height=40 class=xl65 width=64>Route</td><td colspan=2 class=xl65>Price</td></tr>
<tr height=20><td height=20>Adults</td><td>Children</td></tr>
<tr height=20><td height=20>North</td><td align=right>12</td><td align=right>6</td></tr>
<![if supportMisalignedColumns]><tr height=0 style='display:none'><td width=64></td><td width=64></td><td width=64></td></tr><![endif]>
<!--EndFragment--></table></body></html>`,
    '| Route | Price |  |\n| --- | --- | --- |\n|  | Adults | Children |\n| North | 12 | 6 |',
  ],
  [
    'an online spreadsheet',
    `<style type="text/css"><!--td {border: 1px solid #cccccc;}br {mso-data-placement:same-cell;}--></style><table cellspacing="0" dir="ltr" border="1" style="table-layout:fixed;font-size:10pt;width:0px"><colgroup><col width="100"/><col width="100"/></colgroup><tbody><tr style="height:21px;"><td style="padding:2px 3px;font-weight:bold;">Item</td><td style="padding:2px 3px;font-weight:bold;">Price</td></tr><tr style="height:21px;"><td style="padding:2px 3px;">Tent</td><td style="padding:2px 3px;font-weight:bold;text-align:right;">180</td></tr></tbody></table>`,
    '| Item | Price |\n| --- | --- |\n| Tent | **180** |',
  ],
  [
    'a table of a web page with a caption, a sum and cells merged across more than it has',
    `<table style="font-size:14px;font-weight:400"><caption style="font-weight:700">Ferries</caption><thead><tr><th rowspan="3" style="font-weight:600">Day</th><th>Ship</th></tr></thead><tbody><tr><td colspan="100">Summer</td></tr><tr><td rowspan="2">Monday</td><td rowspan="2">Aurora</td></tr><tr></tr><tr><td>Tuesday</td><td>Borea</td></tr></tbody><tfoot><tr><td>2 days</td></tr></tfoot></table>`,
    '**Ferries**\n\n| Day | Ship |\n| --- | --- |\n| Summer |  |\n| Monday | Aurora |\n| Tuesday | Borea |\n| 2 days |  |',
  ],
  [
    'a mail that places its parts with tables',
    `<table width="100%"><tr><td><table role="presentation"><tr><td><h1>News</h1></td><td><img src="https://x.y/logo.png" alt="Logo"></td></tr></table><table><tr><td>Dear Ann,</td></tr><tr><td>the ferries:</td></tr></table><table><tr><th>Day</th><th>Ship</th></tr><tr><td>Monday</td><td>Aurora</td></tr></table><table><tr><td><a href="https://x.y">Book</a></td></tr></table></td></tr></table>`,
    '# News\n\n![Logo](https://x.y/logo.png)\n\nDear Ann,\n\nthe ferries:\n\n| Day | Ship |\n| --- | --- |\n| Monday | Aurora |\n\n[Book](https://x.y)',
  ],
  [
    'a newsletter whose columns are header cells',
    `<table class="body"><tr><td><table class="row"><tbody><tr><th class="columns first"><table><tr><th><h2>Ferries</h2><p>to the <b>islands</b></p></th><th class="expander"></th></tr></table></th><th class="columns last"><table><tr><th><p>Trains</p></th></tr></table></th></tr></tbody></table></td></tr></table>`,
    '## Ferries\n\nto the **islands**\n\nTrains',
  ],
  [
    'formulas of a web page and of a note',
    `<p>So <span class="katex"><span class="katex-mathml"><math><semantics><mrow><msup><mi>x</mi><mn>2</mn></msup></mrow><annotation encoding="application/x-tex">x^2</annotation></semantics></math></span><span class="katex-html" aria-hidden="true">x2</span></span> and <span role="img" aria-label="a_1*b" class="formula"><span class="katex">ab</span></span></p><span class="katex-display"><span class="katex"><math display="block"><semantics><mi>y</mi><annotation encoding="application/x-tex">y</annotation></semantics></math></span></span>`,
    'So $x^2$ and $a_1*b$\n\n$$\ny\n$$',
  ],
  [
    'a web page that says "data-tag" of its own parts',
    '<div data-tag="news"><h2>Sea</h2><p>It is <a href="https://x.y">deep</a>.</p></div>',
    '## Sea\n\nIt is [deep](https://x.y).',
  ],
  [
    'a part of a web page, with the looks that the browser adds',
    `<meta charset='utf-8'><h2 style="box-sizing:border-box;font-size:24px;font-weight:600;font-style:normal;text-decoration-thickness:initial;">Sea</h2><p style="font-weight:400;text-decoration-style:initial;">It is <strong style="font-weight:600;">deep<span style="font-weight:400"> and wide</span></strong>.</p>`,
    '## Sea\n\nIt is **deep** and wide.',
  ],
])('%s', (_, html, markdown) => {
  expect(htmlToMarkdown(html)).toBe(markdown)
})

test('what people underline and highlight in a word processor stays so, but not its paper and its links', () => {
  const html = `<p>${run('plain ')}<span style="background:yellow">marked</span> ${run('under', 400, 'normal', 'underline')} <a href="https://a.example"><span style="text-decoration:underline">link</span></a></p>`
  expect(htmlToMarkdown(html, { marks: {}, isDocument: true })).toBe(
    'plain <mark>marked</mark> <u>under</u> [link](https://a.example)',
  )
  expect(htmlToMarkdown(html)).toBe('plain marked under [link](https://a.example)')
})

test.each([
  [
    'one on the desktop',
    `<p class=MsoNormal>Rowed<a href="#_ftn1" name="_ftnref1"><span class=MsoFootnoteReference>[1]</span></a> home.</p><div style='mso-element:footnote-list'><hr size=1><div style='mso-element:footnote' id=ftn1><p class=MsoFootnoteText><a href="#_ftnref1" name="_ftn1"><span>[1]</span></a> In 1968.</p><p>Twice.</p></div></div>`,
    'Rowed[^1] home.\n\n[^1]: In 1968.\n\n    Twice.',
  ],
  [
    'a free one',
    `<p>Rowed<a class="sdfootnoteanc" name="a1" href="#s1"><sup>1</sup></a>, see <a href="#top">above</a>.</p><div id="n1"><p><a name="s1" href="#a1">1</a>In 1968.</p></div>`,
    'Rowed[^1], see [above](#top).\n\n[^1]: In 1968.',
  ],
])('footnotes of a word processor stay footnotes: %s', (_, html, markdown) => {
  expect(htmlToMarkdown(html, { marks: {}, isDocument: true })).toBe(markdown)
})
