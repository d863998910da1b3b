import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { asText, type Language } from '../core/refusal.ts'

/** The packages that the stand-in uses. */
const ownParts: [string, string][] = [['aedes', 'MIT'], ['fastify', 'MIT'], ['socket.io', 'MIT'], ['ws', 'MIT']]

const words = {
  en: { title: 'Open-source licences', intro: 'The platform uses these components, each under its own licence.', component: 'Component', licence: 'Licence' },
  it: { title: 'Licenze open source', intro: 'La piattaforma usa questi componenti, ciascuno con la propria licenza.', component: 'Componente', licence: 'Licenza' },
}

/** The packages in the built program, listed in its `licenses.json`. */
function partsOf(program?: string) {
  const file = program && join(program, 'licenses.json')
  if (!file || !existsSync(file)) return []
  return (JSON.parse(readFileSync(file, 'utf8')) as { name: string, identifier: string | null }[])
    .map(({ name, identifier }): [string, string] => [name, identifier ?? '-'])
}

/** The page with the open-source licences of the program and of the platform, as HTML. */
export function licences(language: Language, program?: string) {
  const { title, intro, component, licence } = words[language]
  const rows = [...partsOf(program), ...ownParts].sort(([one], [other]) => one.localeCompare(other))
  return `<h3>${title}</h3>
<p>${intro}</p>
<table><thead><tr><th>${component}</th><th>${licence}</th></tr></thead><tbody>
${rows.map(row => `<tr>${row.map(text => `<td>${asText(text)}</td>`).join('')}</tr>`).join('\n')}
</tbody></table>`
}
