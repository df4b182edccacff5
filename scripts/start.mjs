// Starts the development server, with the stand-in backend unless the environment names a real one.
import { createServer, runnerImport } from 'vite'

const server = await createServer({ clearScreen: false, server: { host: true, port: 5173 } })
await server.listen()
const { edition, settings } = (await runnerImport('./scripts/edition.ts')).module.readEdition()
const backend = settings.VITE_API_URL
const { local = [], network = [] } = server.resolvedUrls ?? {}

const lines = [`${edition.name} is running.`, '', `  Here            ${local[0]}`]
for (const url of network) lines.push(`  On your phone   ${url}`)
lines.push('')
if (backend) lines.push(`It talks to ${backend}.`)
else {
  const { accounts } = await server.ssrLoadModule('/standin/accounts.ts')
  lines.push('It talks to a stand-in backend: try anything, a restart makes it new. Sign in as', '')
  for (const { shop, account, password, role } of Object.values(accounts))
    lines.push(
      shop
        ? `  商户号 ${shop}   账号 ${account.padEnd(12)}   密码 ${password}   ${role}`
        : `  手机号 ${account}   密码 ${password}   ${role} (#/pages/login/personage)`,
    )
}
console.log(`\n${lines.join('\n')}\n\nCtrl+C stops it.\n`)
