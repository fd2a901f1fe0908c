import { init } from 'echarts'
import { expect, test } from 'vitest'
import { chartOptions } from './chartOptions.ts'

const option = (value: unknown) => chartOptions(JSON.stringify(value))

test('removes what could run a script', () => {
  const asText = { renderMode: 'richText' }
  expect(option({ tooltip: { renderMode: 'html', formatter: '<img onerror=…>' } })).toEqual({
    tooltip: { ...asText, formatter: '<img onerror=…>' },
  })
  expect(option({ series: [{ encode: { tooltip: ['a', 1] } }] })).toEqual({
    series: [{ encode: { tooltip: ['a', 1] } }],
  })
  expect(option({ baseOption: { tooltip: [{}] } })).toEqual({ baseOption: { tooltip: [asText] } })
  expect(option({ toolbox: { feature: { dataView: { title: '<b>' }, saveAsImage: {} } } })).toEqual({
    toolbox: { feature: { saveAsImage: {} } },
  })
  expect(option({ title: { link: 'javascript:alert(1)', sublink: 'https://a.b' } })).toEqual({
    title: { sublink: 'https://a.b' },
  })
  expect(() => chartOptions('{ "a": 1, }')).toThrow()
})

test('links open in a new tab', () => {
  const link = 'https://a.b'
  expect(
    option({
      title: { link, target: 'self', subtarget: 'top' },
      series: [{ type: 'sunburst', data: [{ link, source: 'a', target: '_self' }] }],
    }),
  ).toEqual({ title: { link }, series: [{ type: 'sunburst', data: [{ link, source: 'a' }] }] })
})

test('rejects regular expressions, which can backtrack for years', () => {
  const transform = { type: 'filter', config: { and: [{ dimension: 0, reg: '^(a+)+$' }] } }
  expect(() => option({ dataset: [{ source: [['a']] }, { transform }] })).toThrow('cannot be drawn')
})

const symbols = { type: 'pictorialBar', symbol: 'rect', symbolRepeat: true, data: [5] }
const axes = { xAxis: { data: ['a'] }, yAxis: {} }

test.each([
  { series: [{ type: 'gauge', splitNumber: 30_000_000, data: [{ value: 5 }] }] },
  { ...axes, series: [{ ...symbols, symbolRepeat: 30_000_000 }] },
  { ...axes, series: [{ ...symbols, symbolSize: [10, 0.000_01] }] },
  { ...axes, series: [{ ...symbols, symbolSize: [10, 10], symbolMargin: '-49.99999%' }] },
  { ...axes, series: [{ type: 'effectScatter', rippleEffect: { number: 30_000_000 }, data: [5] }] },
  { matrix: { x: { length: 30_000_000 }, y: { length: 5 } } },
  { calendar: { range: ['1000-01-01', '9000-01-01'] } },
])('millions of elements do not block the page: %j', (options) => {
  const chart = init(null, null, { renderer: 'svg', ssr: true, width: 600, height: 300 })
  const start = performance.now()
  try {
    chart.setOption(chartOptions(JSON.stringify(options)))
    chart.renderToSVGString()
  } catch (error) {
    expect(String(error)).toContain('cannot be drawn')
  }
  expect(performance.now() - start).toBeLessThan(4000)
})

test('ordinary charts are not changed', () => {
  const options = {
    calendar: { range: '2024' },
    dataset: [
      { source: [{ number: 4000, length: 5000, link: 'uplink', target: 3, reg: 'north' }] },
      { source: { link: ['a', 'b'], tooltip: ['c', 'd'] } },
    ],
    axisPointer: { link: [{ xAxisIndex: 'all' }] },
    series: [
      { symbolSize: [0, 12], symbolMargin: '-20%', splitNumber: 8 },
      { type: 'graph', links: [{ source: 'a', target: 'b' }] },
    ],
  }
  expect(chartOptions(JSON.stringify(options))).toEqual(options)
})
