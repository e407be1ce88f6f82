import { ask, asService, serveJson, text } from '../_shared/serve.ts';

/** Says whether a password may be tried at all, and whether it is right. It makes no session and logs nothing. */
serveJson(({ body, ip }) =>
  ask(asService(), 'sign_in_check', { p_email: text(body.email), p_password: text(body.password), p_ip: ip }),
);
