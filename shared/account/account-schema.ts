import { z } from 'zod';

export const credentialsSchema = z.object({ email: z.string(), password: z.string() });
export const loginSchema = credentialsSchema.extend({ rememberMe: z.boolean().optional() });
