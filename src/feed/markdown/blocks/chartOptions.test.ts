import { expect, test } from 'vitest'
import { chartOptions } from './chartOptions.ts'

test('a chart runs and opens nothing that its writer hid in it', () => {
  const option = (value: unknown) => chartOptions(JSON.stringify(value))
  const asText = { renderMode: 'richText' }
  expect(option({ tooltip: { renderMode: 'html', formatter: '<img onerror=…>' } })).toEqual({
    tooltip: { ...asText, formatter: '<img onerror=…>' },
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
