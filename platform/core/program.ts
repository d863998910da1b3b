/*
 * Serves the built program under one base path, next to generated settings and placeholder pages.
 * The settings take their addresses from each request, so they lead back to the host that the
 * browser used. One table supplies both the page routes and their links in the settings. Without a
 * build, only the settings, the pages and a redirect are registered.
 */
import fastifyStatic from '@fastify/static'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { PlatformOptions } from '../server.ts'

/**
 * Needs its final slash: file names are appended directly, and a redirect cuts it off.
 */
const base = '/vorkanta-app/'

/** Placeholders for the external pages that the program links to. */
const pages = {
  webSiteUrl: { path: '/vorkanta-site/home', title: 'Vorkanta', text: 'The web site of the product.' },
  privacyUrl: {
    path: '/vorkanta-site/privacy',
    title: 'Privacy policy',
    text: 'The data lies in memory and is gone when this demonstration stops.',
  },
  playStoreUrl: { path: '/vorkanta-site/android', title: 'Vorkanta for Android', text: 'The store page of the Android app.' },
  appStoreUrl: { path: '/vorkanta-site/ios', title: 'Vorkanta for iOS', text: 'The store page of the iOS app.' },
}

const pageWith = (title: string, text: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>body { max-width: 40rem; margin: 15vh auto; padding: 0 1.5rem; font: 1.1rem/1.6 system-ui; color: #00546a }</style>
<h1>${title}</h1>
<p>${text}</p>
`

/** The program's `settings.json`, with the addresses of this server; settings that are missing keep their defaults. */
const settingsFor = (request: FastifyRequest) => {
  // `host` includes the port; the TURN address below uses `hostname`, as it adds its own.
  const origin = `${request.protocol}://${request.host}`
  return {
    serverPath: origin,
    signalingPath: origin,
    mqttPath: origin.replace(/^http/, 'ws'),
    pdfViewerUrl: `${origin}${base}#/pdf-viewer`,
    ...Object.fromEntries(Object.entries(pages).map(([name, { path }]) => [name, origin + path])),
    turnServer: { host: `turn:${request.hostname}:3478`, username: 'vorkanta', password: 'demo-tur' },
    isDemo: true,
    debug: false,
    isDev: false,
  }
}

export async function serveProgram(server: FastifyInstance, { program, settings }: PlatformOptions) {
  // The given settings win, but the merge is shallow: a given `turnServer` replaces the whole
  // object. This exact route takes precedence over the static files' wildcard.
  server.get(`${base}settings.json`, (request, reply) =>
    reply.header('cache-control', 'no-cache').send({ ...settingsFor(request), ...settings }),
  )
  for (const { path, title, text } of Object.values(pages)) {
    server.get(path, (_, reply) => reply.type('text/html').send(pageWith(title, text)))
  }

  if (!program) {
    // Without a build, the Vite development server serves the program and proxies its requests to this server.
    server.get(base, (_, reply) => reply.redirect('/'))
    return
  }
  for (const path of ['/', base.slice(0, -1)]) server.get(path, (_, reply) => reply.redirect(base))
  await server.register(fastifyStatic, {
    root: program,
    prefix: base,
    preCompressed: true,
    cacheControl: false,
    setHeaders(reply) {
      // Assets are kept for 365 days without asking again, so changed content needs a new file
      // name. Other files are revalidated, which lets a new build show up.
      reply.header('cache-control', reply.request.url.startsWith(`${base}assets/`) ? 'public, max-age=31536000, immutable' : 'no-cache')
    },
  })
}
