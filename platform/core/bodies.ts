import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { UploadedFile } from './api.ts'

/** Parses request bodies: JSON, with `{}` for an empty body, and the files of `multipart/form-data`. */
export function readBodies(server: FastifyInstance) {
  const parseJson = server.getDefaultJsonParser('error', 'error')
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (request, text: string, done) => {
    if (text) void parseJson(request, text, done)
    else done(null, {})
  })

  server.addContentTypeParser(
    'multipart/form-data',
    { parseAs: 'buffer' },
    async (request: FastifyRequest, body: Buffer): Promise<UploadedFile[]> => {
      const headers = { 'content-type': request.headers['content-type']! }
      const form = await new Response(new Uint8Array(body), { headers }).formData()
      const files = [...form.values()].filter(value => value instanceof File)
      return Promise.all(files.map(async file => ({ name: file.name, type: file.type, data: Buffer.from(await file.arrayBuffer()) })))
    },
  )
}
