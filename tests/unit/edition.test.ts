import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { expect, onTestFinished, test, vi } from 'vitest'
import { readEdition } from '../../scripts/edition.ts'

test('what an edition leaves empty is taken from what all share', () => {
  const folder = mkdtempSync(`${tmpdir()}/edition-`)
  onTestFinished(() => rmSync(folder, { recursive: true }))
  vi.stubEnv('VITE_EDITION', 'galdo')
  writeFileSync(`${folder}/.env.local`, 'VITE_API_URL=https://a.example\nVITE_LOGO_URL=one')
  writeFileSync(`${folder}/.env.galdo.local`, 'VITE_API_URL=\nVITE_LOGO_URL=two')
  expect(readEdition(folder).settings).toMatchObject({ VITE_API_URL: 'https://a.example', VITE_LOGO_URL: 'two' })
})
