/** Shown by the program; the licences of the platform's own parts. */
export const licences = `<h3>Open-source licences</h3>
<p>The platform uses these components, each under its own licence.</p>
<table><thead><tr><th>Component</th><th>Licence</th></tr></thead><tbody>
${Object.entries({
  'aedes': 'MIT', 'Capacitor': 'MIT', 'date-fns': 'MIT', 'DOMPurify': 'Apache 2.0, MPL 2.0', 'Fastify': 'MIT', 'Font Awesome Free': 'MIT, CC BY 4.0',
  'MQTT.js': 'MIT', 'Quasar': 'MIT', 'Socket.IO': 'MIT', 'Vue': 'MIT', 'ws': 'MIT',
}).map(([name, licence]) => `<tr><td>${name}</td><td>${licence}</td></tr>`).join('\n')}
</tbody></table>`
