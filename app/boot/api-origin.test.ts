import { expect, it } from 'vitest'
import { checkApiOrigin } from './api-origin.ts'

it.each([
  ['https://api.lumora.app', undefined],
  ['https://example.com.lumora.app', undefined],
  ['http://localhost:8000', 'Mobile build has an invalid API host baked in: localhost:8000'],
  [
    'https://YOUR_PRODUCTION_API_URL',
    'Mobile build has an invalid API host baked in: your_production_api_url',
  ],
  ['https://api.example.org', 'Mobile build has an example/placeholder API host baked in: api.example.org'],
  ['/api', 'Mobile build has an invalid API URL: /api'],
])('judges the origin %s', (origin, fault) => {
  expect(checkApiOrigin(origin)).toBe(fault)
})
