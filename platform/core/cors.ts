import type { FastifyInstance } from 'fastify'

/** The phone app and a development server load the program from elsewhere; the token in the header is what counts. */
export function allowOtherOrigins(server: FastifyInstance) {
  server.addHook('onRequest', async (request, reply) => {
    reply.headers({
      'access-control-allow-origin': '*',
      'access-control-allow-methods': 'GET, POST, PUT, DELETE',
      'access-control-allow-headers': 'Accept-Language, Authorization, ClientID, Content-Type, Range',
      'access-control-expose-headers': 'Accept-Ranges, Content-Range, Date',
    })
    if (request.method === 'OPTIONS') return reply.status(204).send()
  })
}
