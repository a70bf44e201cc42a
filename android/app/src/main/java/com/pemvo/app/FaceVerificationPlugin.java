package com.pemvo.app;

import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/**
 * The service that compares a face with an identity document. Its kit comes from its maker and isn't part of this
 * project: until it is built in here, the phone answers that it can't check faces.
 */
@CapacitorPlugin(name = "face_verification")
public class FaceVerificationPlugin extends Plugin {

    @PluginMethod
    public void init(PluginCall call) {
        call.resolve();
    }

    @PluginMethod
    public void getMetaInfos(PluginCall call) {
        call.resolve(new JSObject());
    }

    @PluginMethod
    public void verify(PluginCall call) {
        call.unavailable("This build has no service that checks faces.");
    }
}
