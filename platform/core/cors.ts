import type { FastifyInstance } from 'fastify'

/** CORS: the phone app loads the program from another origin. Any origin may send requests, since a token authorizes them and no cookie. */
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
