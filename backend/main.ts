// The local backend as a process. With `--fixed` it serves the known addresses, otherwise one free port,
// which it prints as its first line.
import { ports } from './ports.ts'
import { Backend } from './server.ts'
import { wakeCompany } from './service/live/sample-host.ts'
import { CODE } from './service/second-factor.ts'

const backend = await Backend.start()
if (process.argv.includes('--fixed')) {
  wakeCompany()
  const withApp = !process.argv.includes('--no-app')
  const taken = (error: Error) => {
    console.error(
      `${error.message}\nSomething else uses one of the ports 8080, 8000 and 5173. Stop it and start again.`,
    )
    process.exit(1)
  }
  await Promise.all([
    backend.listen(ports.site, 'site'),
    backend.listen(ports.none, 'none'),
    withApp && backend.listen(ports.app, 'app'),
  ]).catch(taken)
  const people = backend.world.people
    .filter(person => !person.crowd)
    .map(person => `  ${person.email.padEnd(24)} ${person.password}`)
  console.log(`
The site       http://localhost:8080/
The phone app  http://localhost:5173/
The API        http://localhost:8000/

People who can sign in:
${people.join('\n')}
Every code that is asked for: ${CODE}
`)
} else process.stdout.write(`${await backend.listen(Number(process.env.PORT ?? 0))}\n`)
